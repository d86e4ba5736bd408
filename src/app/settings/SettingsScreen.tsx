import { Platform, StyleSheet, View } from 'react-native';
import { Screen } from '@/components/drawer/Screen';
import { SvgIds } from '@/components/icons/Icon';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { SettingsItem } from '@/components/settings/SettingsItem';
import { ACTION_BUTTON_CONTAINER_SPACE, AppTheme, colors, spacing } from '@/components/theme';
import { userIsDeveloper } from '@/domain/company/people';
import { useAskToLogOut } from '@/features/account/security/useAskToLogOut';
import { TutorialVideosModal, useRateApp } from '@/features/onboarding/views';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { settings } from '@/settings';
import { useAppSelector } from '@/store/hooks';
import { getActiveUser, isAdmin } from '@/store/selectors';
import { CompanySettings } from './CompanySettings';
import { SettingsSection } from './SettingsSection';

const isWeb = Platform.OS === 'web';

function SettingsList({ t }: { t: BoundLookup<'setting'> }) {
  const { navigate } = useAppNavigation();
  const admin = useAppSelector(isAdmin);
  const developer = useAppSelector((state) => userIsDeveloper(getActiveUser(state).id, settings.DEVELOPER_IDS));
  const rateApp = useRateApp();
  const askToLogOut = useAskToLogOut(t, 'log_out');

  return (
    <Screen title={t('common:settings')} style={AppTheme.screenContainer}>
      <ScrollView contentContainerStyle={[AppTheme.settingsListContainer, styles.list]}>
        {(settings.TEST_APP || developer) && (
          <SettingsSection title={t('list_header')}>
            <SettingsItem
              title={t('admin_title')}
              icon={SvgIds.admin}
              onPress={() => navigate('developer-settings')}
              lastItem
            />
          </SettingsSection>
        )}
        {rateApp && (
          <SettingsSection title={t('share')}>
            <SettingsItem title={t('rate_app')} icon={SvgIds.star} onPress={rateApp} lastItem />
          </SettingsSection>
        )}
        {!isWeb && (
          <SettingsSection title={t('common:general')}>
            <SettingsItem
              title={t('Screen_Title:language')}
              icon={SvgIds.language}
              onPress={() => navigate('language')}
            />
            <SettingsItem
              title={t('tab_bar_settings')}
              icon={SvgIds.moreDots}
              onPress={() => navigate('tab-bar-settings')}
              lastItem
            />
          </SettingsSection>
        )}
        {admin && <CompanySettings t={t} />}
        <SettingsSection title={t('common:account')}>
          <SettingsItem
            title={t('change_company')}
            icon={SvgIds.transfer}
            onPress={() => navigate('manage-companies')}
          />
          <SettingsItem title={t('change_email')} icon={SvgIds.mail} onPress={() => navigate('change-email')} />
          <SettingsItem title={t('change_password')} icon={SvgIds.lock} onPress={() => navigate('change-password')} />
          <SettingsItem
            title={t('delete_account')}
            icon={SvgIds.danger}
            onPress={() => navigate('delete-account')}
            lastItem
          />
        </SettingsSection>
        <SettingsSection title={t('support_title')}>
          {!!settings.SUPPORT_EMAIL && (
            <SettingsItem title={t('contact_us')} icon={SvgIds.chat} onPress={() => navigate('support')} />
          )}
          <SettingsItem title={t('about')} icon={SvgIds.info} onPress={() => navigate('about')} lastItem={isWeb} />
          {!isWeb && (
            <SettingsItem
              title={t('common:advanced')}
              icon={SvgIds.tool}
              onPress={() => navigate('advanced-settings')}
              lastItem
            />
          )}
        </SettingsSection>
        <View style={styles.signOut}>
          <SettingsSection>
            <SettingsItem
              title={t('logout')}
              titleColor={colors.red}
              titleStyle={AppTheme.centerText}
              onPress={askToLogOut}
              lastItem
              style={AppTheme.lightGreyContainer}
            />
          </SettingsSection>
        </View>
      </ScrollView>
      <TutorialVideosModal placement="settings" buttonPosition="right" buttonHighlight showOnWeb tabsShown />
    </Screen>
  );
}

/** What members can set for themselves, and admins for their company. */
export const SettingsScreen = withNamespaces('setting')(SettingsList);

const styles = StyleSheet.create({
  list: { paddingBottom: ACTION_BUTTON_CONTAINER_SPACE },
  signOut: { marginTop: spacing('lg') },
});
