import { t } from '@/i18n';
import { PayrollSettings } from '../payroll/PayrollSettings';
import { SettingsPage } from './page/SettingsPage';

export const PayrollSettingsScreen = () => (
  <SettingsPage
    title={t('company:payroll_settings')}
    message={t('company:payroll_settings_message')}
    Form={PayrollSettings}
  />
);
