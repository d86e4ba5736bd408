import { t } from '@/i18n';
import { TimeClockSettings } from '../timeClock/TimeClockSettings';
import { SettingsPage } from './page/SettingsPage';

export const TimeClockSettingsScreen = () => (
  <SettingsPage
    title={t('company:time_clock_settings_title')}
    message={t('company:time_clock_settings_message')}
    Form={TimeClockSettings}
  />
);
