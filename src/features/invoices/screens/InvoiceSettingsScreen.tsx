import { useAlert } from '@/components/dialogs/alert';
import { CardPage } from '@/components/screen/CardPage';
import { SettingsSwitchItem } from '@/components/settings/SettingsSwitchItem';
import { InfoLabel } from '@/components/surfaces/labels';
import { Text } from '@/components/text/Text';
import { AppTheme, colors } from '@/components/theme';
import { alertCommonError } from '@/domain/platform/alerts';
import { updateCompany } from '@/features/account';
import { t } from '@/i18n';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';

export function InvoiceSettingsScreen() {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const { employeeAccess } = useAppSelector(getCompany);
  const isOn = employeeAccess?.invoices === 'edit';

  const toggle = async () => {
    const invoices = isOn ? 'none' : 'edit';
    if (!(await dispatch(updateCompany({ employeeAccess: { ...employeeAccess, invoices } })))) {
      alertCommonError(alert, t);
    }
  };
  return (
    <CardPage>
      <Text role="heading" style={[AppTheme.titleJumbo, AppTheme.section]}>
        {t('common:invoice_settings')}
      </Text>
      <SettingsSwitchItem title={t('invoices:employee_access')} active={isOn} onPress={toggle} />
      <InfoLabel text={t('invoices:employee_access_description')} color={colors.grey} style={AppTheme.section} />
    </CardPage>
  );
}
