import { StyleSheet } from 'react-native';
import { CompanyMenu } from '@/app/drawer/CompanyMenu';
import { getMoreListConfig } from '@/app/tabs/catalogue';
import { selectTabRights, selectTabRoutes, selectWaiting } from '@/app/tabs/selectors';
import { Screen } from '@/components/drawer/Screen';
import { ScrollView } from '@/components/scrolling/ScrollView';
import { SettingsItem } from '@/components/settings/SettingsItem';
import { AppTheme, colors } from '@/components/theme';
import { capitalize } from '@/domain/utils/format';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppSelector } from '@/store/hooks';
import { SettingsSection } from './SettingsSection';

function MoreList({ t }: { t: BoundLookup<'setting'> }) {
  const { navigate } = useAppNavigation();
  const barRoutes = useAppSelector(selectTabRoutes);
  const rights = useAppSelector(selectTabRights);
  const waiting = useAppSelector(selectWaiting);
  const tabs = getMoreListConfig(barRoutes, ...rights);
  return (
    <Screen title={t('common:more')} style={AppTheme.screenContainer}>
      <ScrollView contentContainerStyle={[AppTheme.settingsListContainer, AppTheme.listContent]}>
        <SettingsSection>
          <CompanyMenu placement="more" style={styles.company} />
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
    </Screen>
  );
}

/** Every tab that is not on the tab bar. */
export const MoreScreen = withNamespaces('setting')(MoreList);

const styles = StyleSheet.create({
  company: { backgroundColor: colors.white },
});
