import { CardPage } from '@/components/screen/CardPage';
import { Text } from '@/components/text/Text';
import { AppTheme } from '@/components/theme';
import { EmployeeAccessSwitch } from '@/features/employees/views';
import { t } from '@/i18n';

export function ClientSettingsScreen() {
  return (
    <CardPage>
      <Text role="heading" style={[AppTheme.titleJumbo, AppTheme.section]}>
        {t('common:client_settings')}
      </Text>
      <EmployeeAccessSwitch area="clients" lastItem title={t('clients:employee_access_edit')} />
    </CardPage>
  );
}
