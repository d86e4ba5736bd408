import { useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { HeaderSlot, ModalTitleHeader } from '@/components/dialogs/ModalTitleHeader';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { PickerSelectedItem } from '@/components/pickers/PickerSelectedItem';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { withHalfBottomSheetModal } from '@/components/sheets/withHalfBottomSheetModal';
import { HORIZONTAL_PADDING, spacing } from '@/components/theme';
import type { Role } from '@/domain/records/people';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { isAdmin, selectRoles } from '@/store/selectors';
import { AddRoleHeader } from './AddRoleHeader';
import { RoleItem } from './RoleItem';

interface ManageRolesProps {
  onRequestClose: () => void;
  /** With null when the choice is taken back. The caller closes the sheet. */
  onRoleSelect: (roleId: string | null, role?: Role) => void;
  selectedRoleId?: string | null;
}

const isWeb = Platform.OS === 'web';

/** The sheet in which a role is picked; admins also add, rename and delete them there. */
export const RolesModal = withHalfBottomSheetModal(ManageRoles);

function ManageRoles({ onRequestClose, onRoleSelect, selectedRoleId }: ManageRolesProps) {
  const roles = useAppSelector(selectRoles);
  const admin = useAppSelector(isAdmin);
  const [editing, setEditing] = useState(false);
  const canEdit = admin && roles.length > 0;
  if (editing && !canEdit) setEditing(false);
  const selected = roles.find(({ id }) => id === selectedRoleId);
  return (
    <>
      <HeaderSlot value="modal">
        <ModalTitleHeader
          title={t('timeSheet:roles')}
          onRequestClose={isWeb ? onRequestClose : undefined}
          HeaderRight={
            canEdit && (
              <ButtonSmall
                lightStyle
                label={t(editing ? 'common:done' : 'common:edit')}
                svgId={editing ? undefined : SvgIds.edit}
                onPress={() => setEditing(!editing)}
              />
            )
          }
        />
      </HeaderSlot>
      {admin && <AddRoleHeader />}
      <ScrollView bounces={false} contentContainerStyle={styles.list}>
        {roles.length === 0 && <EmptyText svgId={SvgIds.role} title={t('roles:add_message')} />}
        {selected && (
          <View style={styles.selected}>
            <PickerSelectedItem label={selected.title} onPress={() => onRoleSelect(null)} t={t} />
          </View>
        )}
        {roles.map((role, index) => (
          <RoleItem
            key={role.id}
            role={role}
            editing={editing}
            onSelect={() => onRoleSelect(role.id, role)}
            lastItem={isWeb && index === roles.length - 1}
          />
        ))}
      </ScrollView>
    </>
  );
}

const styles = StyleSheet.create({
  list: { paddingBottom: spacing(isWeb ? 'lg' : 'xxl') },
  selected: { paddingHorizontal: HORIZONTAL_PADDING, paddingTop: spacing('md'), paddingBottom: spacing('xs') },
});
