import { t } from '@/i18n';
import { SettingsPage } from './page/SettingsPage';
import { CompanyProfile } from './profile/CompanyProfile';

export const EditCompanyScreen = () => <SettingsPage title={t('common:company_settings')} Form={CompanyProfile} />;
