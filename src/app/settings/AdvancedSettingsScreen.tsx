import { ScrollView } from '@/components/scrolling/ScrollView';
import { SettingsItem } from '@/components/settings/SettingsItem';
import { SettingsSwitchItem } from '@/components/settings/SettingsSwitchItem';
import { AppTheme } from '@/components/theme';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { ActionTypes } from '@/store/actionTypes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { SettingsSection } from './SettingsSection';
import { useInstallationPresses } from './useInstallationPresses';

function AdvancedSettings({ t }: { t: BoundLookup<'common'> }) {
  const dispatch = useAppDispatch();
  const simplified = useAppSelector((state) => state.app.advancedSettings.simplifiedCameraEnabled);
  return (
    <ScrollView style={AppTheme.screenContainer} contentContainerStyle={AppTheme.settingsListContainer}>
      <SettingsSection>
        <SettingsSwitchItem
          title={t('advanced_settings:use_simplified_camera')}
          active={simplified}
          onPress={() => dispatch({ type: ActionTypes.SET_SIMPLIFIED_CAMERA, enabled: !simplified })}
        />
        <SettingsItem title="Installation" onPress={useInstallationPresses()} lastItem />
      </SettingsSection>
    </ScrollView>
  );
}

/** Settings of this device that few people need. */
export const AdvancedSettingsScreen = withNamespaces('common')(AdvancedSettings);
