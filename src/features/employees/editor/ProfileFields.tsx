import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { Avatar } from '@/components/people/Avatar';
import { ColorPickerModal } from '@/components/pickers/ColorPicker';
import { iconSize } from '@/components/theme';
import { MAX_EMPLOYEE_NAME_LENGTH } from '@/domain/constants';
import { formatCurrencyForDatabase } from '@/domain/pay/money';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany, getRoles, hasWagesAccess, isAdmin } from '@/store/selectors';
import { RolesModal } from '../roles/RolesModal';
import type { ProfileForm } from './profileForm';

interface ProfileFieldsProps {
  form: ProfileForm;
  onChange: (fields: Partial<ProfileForm>) => void;
  nameError: boolean;
}

/** Name, wage, role, hours and colour, as far as the user may see them. */
export function ProfileFields({ form, onChange, nameError }: ProfileFieldsProps) {
  const admin = useAppSelector(isAdmin);
  const seesWages = useAppSelector(hasWagesAccess);
  const currency = useAppSelector((state) => getCompany(state).currencyCode);
  const role = useAppSelector((state) => (form.roleId ? getRoles(state)?.[form.roleId] : undefined));
  const [rolesOpen, toggleRoles, setRolesOpen] = useModalState();
  const colorPicker = useRef<ModalHandle>(null);
  return (
    <>
      <ModalTextInput
        value={form.name}
        onChangeText={(name) => onChange({ name })}
        placeholder={t('employee:display_name_placeholder')}
        autoCapitalize="words"
        autoCorrect={false}
        maxLength={MAX_EMPLOYEE_NAME_LENGTH}
        error={nameError}
        iconComponent={<Avatar explicitName={form.name.trim() || 'OV'} color={form.color} size={iconSize('lg')} />}
      />
      {seesWages && (
        <ModalTextInput
          numberInput="money"
          currency={currency}
          value={form.wage}
          onChangeText={(wage) => onChange({ wage })}
          onBlur={() => onChange({ wage: formatCurrencyForDatabase(form.wage, currency) })}
          placeholder={t('employee:wage_placeholder')}
          svgId={SvgIds.accountant}
        />
      )}
      {(admin || !!form.roleId) && (
        <ModalTextInput
          value={role?.title ?? ''}
          onPress={toggleRoles(true)}
          editable={admin}
          placeholder={t('employee:role_placeholder')}
          svgId={SvgIds.role}
          textProps={{ numberOfLines: 2 }}
        />
      )}
      <ModalTextInput
        numberInput="hours"
        value={form.regularWorkDay}
        onChangeText={(regularWorkDay) => onChange({ regularWorkDay })}
        editable={seesWages}
        placeholder={t('employee:regular_work_day')}
        svgId={SvgIds.clock}
      />
      <ModalTextInput
        value={t('common:color')}
        onPress={() => colorPicker.current?.open()}
        iconComponent={<View style={[styles.swatch, { backgroundColor: form.color }]} />}
      />
      <RolesModal
        visible={rolesOpen}
        onRequestClose={toggleRoles(false)}
        selectedRoleId={form.roleId}
        onRoleSelect={(roleId) => {
          onChange({ roleId });
          setRolesOpen(false);
        }}
      />
      <ColorPickerModal
        ref={colorPicker}
        employeeColor={form.color}
        onColorChange={(color) => {
          colorPicker.current?.close();
          onChange({ color });
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  swatch: { width: iconSize('md'), height: iconSize('md'), borderRadius: iconSize('md') / 2 },
});
