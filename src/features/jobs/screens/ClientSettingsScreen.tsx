import { useAlert } from '@/components/dialogs/alert';
import { CardPage } from '@/components/screen/CardPage';
import { SettingsSwitchItem } from '@/components/settings/SettingsSwitchItem';
import { Text } from '@/components/text/Text';
import { AppTheme } from '@/components/theme';
import { alertCommonError } from '@/domain/platform/alerts';
import { updateCompany } from '@/features/account';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';

export function ClientSettingsScreen() {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const { employeeAccess } = useAppSelector(getCompany);
  const isOn = employeeAccess?.clients === 'edit';

  const toggle = async () => {
    const clients = isOn ? 'none' : 'edit';
    if (!(await dispatch(updateCompany({ employeeAccess: { ...employeeAccess, clients } })))) {
      alertCommonError(alert, t);
    }
  };
  return (
    <CardPage>
      <Text role="heading" style={[AppTheme.titleJumbo, AppTheme.section]}>
        {t('common:client_settings')}
      </Text>
      <SettingsSwitchItem lastItem title={t('clients:employee_access_edit')} active={isOn} onPress={toggle} />
    </CardPage>
  );
}
