import { CardPage } from '@/components/screen/CardPage';
import { EmployeeAccessSwitch } from '@/features/employees/views';
import { t } from '@/i18n';

export function ClientSettingsScreen() {
  return (
    <CardPage>
      <EmployeeAccessSwitch area="clients" lastItem title={t('clients:employee_access_edit')} />
    </CardPage>
  );
}
