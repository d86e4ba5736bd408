import { useCallback, useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import type { AnimatedFlatListProps } from '@/components/scrolling/animatedFlatListProps';
import { CardList } from '@/components/scrolling/CardList';
import { spacing } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import type { Employee } from '@/domain/records/people';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser } from '@/store/selectors';
import { type EmployeeActions, EmployeeListItem } from './EmployeeListItem';

interface EmployeeListProps extends EmployeeActions, Pick<AnimatedFlatListProps<Employee>, 'onRefresh' | 'scrollY'> {
  employees: readonly Employee[];
  /** The id of the member who is being deleted. */
  deletingEmployee?: string;
}

const MIN_COLUMN_WIDTH = 352;

/** Members with what can be done about them. In a wide window they flow across columns. */
export function EmployeeList(props: EmployeeListProps) {
  const { employees, deletingEmployee, activating, onPress, onEdit, onActivate, onDelete, ...list } = props;
  const ownId = useAppSelector((state) => getActiveUser(state).id);
  // The laid-off members have a screen without a drawer.
  const { width, webLayout } = useDimensions({ withDrawer: !activating });
  const fitting = Math.floor((width - 2 * spacing('xl')) / MIN_COLUMN_WIDTH);
  const columns = webLayout ? Math.max(1, Math.min(fitting, employees.length)) : 1;

  const rows = useMemo(
    () => employees.map((employee) => (employee.id === ownId ? { ...employee, ...employee.personalData } : employee)),
    [employees, ownId],
  );
  const renderItem = useCallback(
    ({ item }: { item: Employee }) => (
      <EmployeeListItem
        {...{ activating, onPress, onEdit, onActivate, onDelete, columns }}
        employee={item}
        deleting={item.id === deletingEmployee}
      />
    ),
    [activating, onPress, onEdit, onActivate, onDelete, columns, deletingEmployee],
  );
  return (
    <CardList
      // A list cannot change the number of its columns.
      key={columns}
      {...list}
      data={rows}
      numColumns={columns}
      keyExtractor={({ id }) => id}
      renderItem={renderItem}
      ListEmptyComponent={
        <EmptyText
          svgId={SvgIds.employee}
          title={t(activating ? 'employee:deleted_empty_message' : 'employee:empty_message')}
          style={styles.empty}
        />
      }
    />
  );
}

const styles = StyleSheet.create({ empty: { paddingVertical: spacing('xxl') } });
