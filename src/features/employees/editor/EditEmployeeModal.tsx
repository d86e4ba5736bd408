import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useAlert } from '@/components/dialogs/alert';
import { DeleteButton } from '@/components/dialogs/dialogButtons';
import { useFormWrite } from '@/components/dialogs/useWrite';
import type { DialogFrame } from '@/components/dialogs/withFreshStart';
import { SvgIds } from '@/components/icons/Icon';
import { FormSheet } from '@/components/sheets/FormSheet';
import { avatarColors, colors, spacing } from '@/components/theme';
import { checkForIsOwner, userIsDeveloper } from '@/domain/company/people';
import type { Employee } from '@/domain/records/people';
import { t } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { settings } from '@/settings';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getCompany, isAdmin, isOwner } from '@/store/selectors';
import { editProfile } from '../operations/editProfile';
import { layoffEmployee } from '../operations/employees';
import { AdminSelectionCheckbox } from './AdminSelectionCheckbox';
import { ProfileFields } from './ProfileFields';
import { findMistake, type ProfileForm, toForm, toRecords } from './profileForm';

export interface EmployeeEditorProps extends DialogFrame {
  /** Called after a lay-off; without it the editor closes. */
  onDeleteSuccess?: () => void;
  /** Told to the analytics with every save. */
  placement: string;
}

interface EditEmployeeModalProps extends EmployeeEditorProps {
  /** The live record; the form takes its values once. */
  employee: Employee;
}

/** One opening of the editor. */
export function EditEmployeeModal(props: EditEmployeeModalProps) {
  const { visible, onRequestClose, onDeleteSuccess = onRequestClose, placement, employee } = props;
  const sheet = { visible, onRequestClose };
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const company = useAppSelector(getCompany);
  const ownId = useAppSelector((state) => getActiveUser(state).id);
  const admin = useAppSelector(isAdmin);
  const owner = useAppSelector(isOwner);
  const isMember = !checkForIsOwner(company, employee.id);

  const [opened] = useState(() => toForm(employee, company, { avatarColors, highlight: colors.highlight }));
  // A right that an earlier try has given must not look as if it had always been there.
  const [ownRight] = useState(employee.access?.wages);
  const [form, setForm] = useState(opened);
  const change = (fields: Partial<ProfileForm>) => setForm((current) => ({ ...current, ...fields }));
  const [nameError, setNameError] = useState(false);
  const saving = useFormWrite(sheet);
  const layingOff = useFormWrite({ visible, onRequestClose: onDeleteSuccess });

  const save = async () => {
    const mistake = findMistake(form);
    setNameError(mistake === 'name');
    if (mistake === 'name') return alert(t('common:incomplete'), t('employee:input_employee_name'));
    if (mistake === 'wage') return alert(t('employee:incorrect_format'), t('employee:wage_consist_only_numbers'));
    if (mistake === 'hours') return alert(t('employee:incorrect_format'), t('employee:regular_work_day_range'));

    const stored = { ...employee, access: { ...employee.access, wages: ownRight } };
    const records = toRecords(opened, form, stored, company.currencyCode);
    const failure = { title: t('common:network_error'), message: t('employee:editing_user_problem') };
    await saving.write(() => dispatch(editProfile(records.edited, records.opened, opened)), { failure });
    const { wage, roleId: role, regularWorkDay: regular_hours } = records.edited;
    void trackAmplitude(AmplitudeEvents.edit_employee, { wage, role, regular_hours, placement });
  };

  const layOff = () => {
    const error = employee.pending ? 'errors:cancel_invite_error' : 'errors:lay_off_employee_error';
    return layingOff.write(() => dispatch(layoffEmployee(employee)), { failure: { toast: t(error) } });
  };
  const askToLayOff = () =>
    alert(t('employee:unlink_employee'), t('employee:unlink_employee_description'), [
      { text: t('common:no'), style: 'cancel' },
      { text: t('common:yes'), onPress: layOff },
    ]);
  const viewAs = () => {
    onRequestClose();
    dispatch({ type: ActionTypes.VIEW_AS_USER, user: employee });
  };

  return (
    <FormSheet {...sheet} title={t('employee:edit_user')} saving={saving.busy} onSave={save}>
      <ProfileFields form={form} onChange={change} nameError={nameError} />
      {owner && isMember && (
        <AdminSelectionCheckbox
          hasAdminAccess={form.isAdmin}
          onAdminAccessPress={() => change({ isAdmin: !form.isAdmin, seesWages: !form.isAdmin })}
          hasWageAccess={form.seesWages}
          onWageAccessPress={() => change({ seesWages: !form.seesWages })}
          disabled={employee.pending}
        />
      )}
      {userIsDeveloper(ownId, settings.DEVELOPER_IDS) && (
        <ButtonSmall
          lightStyle
          label="View app as this user"
          svgId={SvgIds.mask}
          onPress={viewAs}
          style={styles.viewAs}
        />
      )}
      {admin && isMember && employee.id !== ownId && (
        <DeleteButton
          title={t('employee:lay_off')}
          loading={layingOff.busy}
          onPress={askToLayOff}
          style={styles.layOff}
        />
      )}
    </FormSheet>
  );
}

const styles = StyleSheet.create({
  viewAs: { alignSelf: 'flex-start', marginTop: spacing('lg') },
  layOff: { marginTop: spacing('sm'), marginBottom: -spacing('sm'), marginEnd: -spacing('md') },
});
