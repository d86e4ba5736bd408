import { ScrollView, StyleSheet } from 'react-native';
import { getMoreListConfig } from '@/app/tabs/catalogue';
import { selectTabRights, selectTabRoutes } from '@/app/tabs/selectors';
import { CompanyBadgeListHeader } from '@/components/drawer/CompanyBadgeListHeader';
import { CompanyManageOptions } from '@/components/drawer/CompanyManageOptions';
import { Screen } from '@/components/drawer/Screen';
import { useModalState } from '@/components/hooks';
import { SettingsItem } from '@/components/settings/SettingsItem';
import { AppTheme, colors } from '@/components/theme';
import { capitalize } from '@/domain/format';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import type { TabRoute } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { getCompany, isAdmin, selectPendingTimeOffRequests, selectUnreadNotificationsCount } from '@/store/selectors';
import { SettingsSection } from './SettingsSection';

function MoreList({ t }: { t: BoundLookup<'setting'> }) {
  const { navigate } = useAppNavigation();
  const [optionsOpen, toggleOptions] = useModalState();
  const admin = useAppSelector(isAdmin);
  const company = useAppSelector(getCompany);
  const barRoutes = useAppSelector(selectTabRoutes);
  const rights = useAppSelector(selectTabRights);
  const pending = useAppSelector(selectPendingTimeOffRequests).length;
  const unread = useAppSelector(selectUnreadNotificationsCount);

  const waiting: { readonly [Route in TabRoute]?: number } = { 'time-off': pending, notifications: unread };
  const tabs = getMoreListConfig(barRoutes, ...rights);
  const openCompanies = () => navigate('manage-companies');

  return (
    <Screen title={t('common:more')} style={AppTheme.screenContainer}>
      <ScrollView contentContainerStyle={[AppTheme.settingsListContainer, AppTheme.listContent]}>
        <SettingsSection>
          <CompanyBadgeListHeader
            company={company}
            onPress={admin ? toggleOptions(true) : openCompanies}
            style={styles.company}
          />
        </SettingsSection>
        <SettingsSection>
          {tabs.map(({ key, route, icon, title }) => (
            <SettingsItem
              key={key}
              title={capitalize(t(title))}
              icon={icon}
              infoNumber={waiting[route]}
              onPress={() => navigate(route)}
              lastItem={key === tabs.at(-1)?.key}
            />
          ))}
        </SettingsSection>
      </ScrollView>
      <CompanyManageOptions
        visible={optionsOpen}
        onRequestClose={toggleOptions(false)}
        company={company}
        adminUser={admin}
        onInvite={() => navigate('link-employee', { placement: 'more' })}
        onChangeCompanyProfile={() => navigate('company-details')}
        onChangeCompany={openCompanies}
      />
    </Screen>
  );
}

/** Every tab that is not on the tab bar. */
export const MoreScreen = withNamespaces('setting')(MoreList);

const styles = StyleSheet.create({
  company: { backgroundColor: colors.white },
});
