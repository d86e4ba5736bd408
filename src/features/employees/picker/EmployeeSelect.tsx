import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { EmptyText } from '@/components/feedback/emptyStates';
import { useModalState, useOnChange } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { FullBottomSheetModal } from '@/components/sheets/FullBottomSheetModal';
import { AppTheme, spacing } from '@/components/theme';
import { sortEmployees } from '@/domain/company/people';
import type { Employee } from '@/domain/records/people';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import {
  activeAndDeletedEmployeesWithOwner,
  activeEmployeesWithOwner,
  makeUserCache,
  removeDeletedAndPendingEmployees,
  removePendingEmployees,
  selectRoles,
} from '@/store/selectors';
import { useFirstRows } from '../avatars/useFirstRows';
import { RolesModal } from '../roles/RolesModal';
import { AnimatedAvatar } from './AnimatedAvatar';
import { PickerHeader } from './PickerHeader';
import { filterEmployees } from './selection';
import { type SelectionProps, useSelection } from './useSelection';

export interface EmployeeSelectProps extends SelectionProps {
  visible: boolean;
  onRequestClose: () => void;
  showOwner?: boolean;
  /** Lists laid-off members too. */
  showDeletedEmployees?: boolean;
  /** Leaves out "Select all". */
  singleSelect?: boolean;
  title?: string;
  /** Avatars ease between the unticked and the ticked look. */
  animatedAvatar?: boolean;
}

/** The sheet in which members are picked. It never closes itself. */
export function EmployeeSelect(props: EmployeeSelectProps) {
  const { visible, onRequestClose, singleSelect, withConfirmButton, title, animatedAvatar = true } = props;
  const roles = useAppSelector(selectRoles);
  const { marked, toggle, replace, confirm, discard } = useSelection(props);
  const employees = useWithChosen(useAppSelector(sourceList(props)), marked, visible);
  const [search, setSearch] = useState('');
  const [roleId, setRoleId] = useState<string | null>(null);
  const [rolesOpen, toggleRoles, setRolesOpen] = useModalState();

  const role = roles.find(({ id }) => id === roleId);
  const rows = useMemo(() => filterEmployees(employees, role?.id, search), [employees, role?.id, search]);
  const shownIds = rows.map(({ id }) => id);
  const allSelected = rows.length > 0 && shownIds.every((id) => marked.includes(id));
  const toggleShown = () => {
    const others = marked.filter((id) => !shownIds.includes(id));
    replace(allSelected ? others : [...others, ...shownIds]);
  };

  const buttons = employees.length > 0 && [
    roles.length > 0 && (
      <ButtonSmall
        key="role"
        lightStyle
        rightIcon
        label={role?.title ?? t('employee:view_by_role')}
        labelProps={{ numberOfLines: 1 }}
        svgId={role && SvgIds.close}
        onPress={role ? () => setRoleId(null) : toggleRoles(true)}
        style={styles.role}
      />
    ),
    !singleSelect && (
      <ButtonSmall key="all" lightStyle={!allSelected} label={t('common:select_all')} onPress={toggleShown} />
    ),
    withConfirmButton && (
      <ButtonSmall key="confirm" lightStyle={marked.length === 0} label={t('common:confirm')} onPress={confirm} />
    ),
  ];

  return (
    <FullBottomSheetModal
      isSnapping
      disableStatusBarChange
      visible={visible}
      onRequestClose={onRequestClose}
      onDismiss={() => {
        setSearch('');
        discard();
      }}
      headerComponent={() => (
        <PickerHeader
          title={title}
          buttons={buttons ? buttons.filter(Boolean) : []}
          search={search}
          onSearch={setSearch}
          onRequestClose={onRequestClose}
        />
      )}
    >
      <Rows rows={rows} total={employees.length} marked={marked} onPress={toggle} animated={animatedAvatar} />
      <RolesModal
        visible={rolesOpen}
        onRequestClose={toggleRoles(false)}
        selectedRoleId={role?.id}
        onRoleSelect={(id) => {
          setRoleId(id);
          setRolesOpen(false);
        }}
      />
    </FullBottomSheetModal>
  );
}

function sourceList({ showOwner, showDeletedEmployees }: EmployeeSelectProps) {
  if (showOwner) return showDeletedEmployees ? activeAndDeletedEmployeesWithOwner : activeEmployeesWithOwner;
  return showDeletedEmployees ? removePendingEmployees : removeDeletedAndPendingEmployees;
}

/** Whoever has left can still be taken off what they were chosen for. Their row stays when that was a slip. */
function useWithChosen(offered: readonly Employee[], marked: readonly string[], visible: boolean) {
  const users = useAppSelector(makeUserCache);
  const [chosen, setChosen] = useState<readonly string[]>([]);
  useOnChange(visible, () => visible && setChosen([]));
  const added = marked.filter((id) => !chosen.includes(id));
  if (added.length > 0) setChosen([...chosen, ...added]);
  return useMemo(() => {
    const ids = new Set([...offered.map(({ id }) => id), ...chosen]);
    return ids.size > offered.length ? sortEmployees([...ids].flatMap((id) => users[id] ?? [])) : offered;
  }, [offered, chosen, users]);
}

interface RowsProps {
  rows: readonly Employee[];
  /** Before the filters. */
  total: number;
  marked: readonly string[];
  onPress: (id: string) => void;
  animated: boolean;
}

function Rows({ rows, total, marked, onPress, animated }: RowsProps) {
  const { bottom } = useSafeAreaInsets();
  const shown = useFirstRows(rows);
  const ticked = new Set(marked);
  // A dialog that shrank with every letter typed would move its search field.
  const minHeight = Math.min(total, STEADY_ROWS) * AppTheme.listItem.minHeight;
  return (
    <View style={{ minHeight, marginBottom: spacing('md') + bottom }}>
      {rows.length === 0 && (
        <EmptyText svgId={SvgIds.employee} title={t(total > 0 ? 'employee:no_search_found' : 'employee:none_linked')} />
      )}
      {shown.map((employee, index) => (
        <AnimatedAvatar
          key={employee.id}
          employee={employee}
          active={ticked.has(employee.id)}
          onPress={onPress}
          lastItem={index === rows.length - 1}
          animated={animated}
        />
      ))}
    </View>
  );
}

/** As many as fill a dialog of the greatest height. */
const STEADY_ROWS = 13;

const styles = StyleSheet.create({ role: { flexShrink: 1 } });
