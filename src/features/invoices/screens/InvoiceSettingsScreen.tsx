import { CardPage } from '@/components/screen/CardPage';
import { InfoLabel } from '@/components/surfaces/labels';
import { Text } from '@/components/text/Text';
import { AppTheme, colors } from '@/components/theme';
import { EmployeeAccessSwitch } from '@/features/employees/views';
import { t } from '@/i18n';

export function InvoiceSettingsScreen() {
  return (
    <CardPage>
      <Text role="heading" style={[AppTheme.titleJumbo, AppTheme.section]}>
        {t('common:invoice_settings')}
      </Text>
      <EmployeeAccessSwitch area="invoices" title={t('invoices:employee_access')} />
      <InfoLabel text={t('invoices:employee_access_description')} color={colors.grey} style={AppTheme.section} />
    </CardPage>
  );
}
