import { useAlert } from '@/components/dialogs/alert';
import { useOverlappingWrites } from '@/components/dialogs/useWrite';
import { SvgIds } from '@/components/icons/Icon';
import { SettingsItem } from '@/components/settings/SettingsItem';
import { SettingsSwitchItem } from '@/components/settings/SettingsSwitchItem';
import { Features } from '@/domain/constants';
import { setGpsSetting, updateCompany, updateCompanyFeature } from '@/features/account';
import { AppEvents, emitEvent } from '@/features/onboarding';
import type { BoundLookup } from '@/i18n';
import { holdingPage } from '@/services/device/holdPage';
import { isPositionAvailable } from '@/services/device/location';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getFeatures, isGpsTimesheetsEnabled } from '@/store/selectors';
import { LocalizationSettingItem } from './LocalizationSettingItem';
import { SettingsSection } from './SettingsSection';

/** The settings that all members share. */
export function CompanySettings({ t }: { t: BoundLookup<'setting'> }) {
  const dispatch = useAppDispatch();
  const { navigate } = useAppNavigation();
  const gpsEnabled = useAppSelector(isGpsTimesheetsEnabled);
  // Whoever did not ask for them when the company was made may want them later.
  const { scheduling } = useAppSelector(getFeatures);
  const write = useOverlappingWrites();
  const alert = useAlert();
  const change = (operation: AppThunk<Promise<void>>) =>
    write(
      holdingPage(() => dispatch(operation)),
      { failure: { toast: t('common:network_error_toast') } },
    );
  return (
    <SettingsSection title={t('company_settings_title')}>
      <SettingsItem
        title={t('company_settings_title')}
        icon={SvgIds.companyProfile}
        onPress={() => navigate('company-details')}
      />
      <SettingsSwitchItem
        title={t('enableGpsTracking')}
        icon={SvgIds.location}
        active={gpsEnabled}
        onPress={() => {
          if (!gpsEnabled && !isPositionAvailable())
            alert(t('location:insecure_title'), t('location:insecure_message'));
          dispatch(emitEvent(AppEvents.ENABLE_GPS));
          void change(setGpsSetting(!gpsEnabled));
        }}
      />
      <SettingsSwitchItem
        title={t('common:schedules')}
        icon={SvgIds.calendar}
        active={scheduling}
        onPress={() => void change(updateCompanyFeature(Features.SCHEDULING, !scheduling))}
      />
      <LocalizationSettingItem
        title={t('localization')}
        icon={SvgIds.globe}
        onRegionSelect={(locale, currencyCode) => change(updateCompany({ locale, currencyCode }))}
        t={t}
      />
      <SettingsItem
        title={t('notifications')}
        icon={SvgIds.notifications}
        onPress={() => navigate('push-settings')}
        lastItem
      />
    </SettingsSection>
  );
}
