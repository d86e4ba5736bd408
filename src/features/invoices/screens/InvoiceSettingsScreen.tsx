import { CardPage } from '@/components/screen/CardPage';
import { InfoLabel } from '@/components/surfaces/labels';
import { AppTheme, colors } from '@/components/theme';
import { EmployeeAccessSwitch } from '@/features/employees/views';
import { t } from '@/i18n';

export function InvoiceSettingsScreen() {
  return (
    <CardPage>
      <EmployeeAccessSwitch area="invoices" title={t('invoices:employee_access')} />
      <InfoLabel text={t('invoices:employee_access_description')} color={colors.grey} style={AppTheme.section} />
    </CardPage>
  );
}
