import { RolesModal } from '@/features/employees/views';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getSelectedRoleId } from '@/store/selectors';

/** Chooses the role to which all planners and lists are narrowed. */
export function RoleFilterModal(modal: { visible: boolean; onRequestClose: () => void }) {
  const dispatch = useAppDispatch();
  const selectedRoleId = useAppSelector(getSelectedRoleId);
  const selectRole = (roleId: string | null) => {
    dispatch(roleId ? { type: ActionTypes.SELECT_ROLE, roleId } : { type: ActionTypes.DESELECT_ROLE });
    modal.onRequestClose();
  };
  return <RolesModal {...modal} selectedRoleId={selectedRoleId} onRoleSelect={selectRole} />;
}
