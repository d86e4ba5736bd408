import { useRoute } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import { getTabList } from '@/app/tabs/catalogue';
import { AppHeader } from '@/components/screen/AppHeader';
import { Screen } from '@/components/drawer/Screen';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { capitalize } from '@/domain/utils/format';
import type { TextKey } from '@/i18n/keys';
import { withNamespaces } from '@/i18n/withNamespaces';
import type { RouteName } from '@/services/navigation/routes';

const titles: { readonly [Name in RouteName]?: TextKey } = {
  'company-details': 'common:company_settings',
  'job-workdays': 'common:job_entries',
  'job-planner': 'common:job',
  'employee-planner': 'common:employee',
  'time-clock-settings': 'company:time_clock_settings_title',
  'payroll-settings': 'company:payroll_settings',
  'task-chat': 'common:schedule_task',
};

/** Stands in for every screen whose feature does not exist yet. */
export const UnbuiltScreen = withNamespaces('common')(({ t }) => {
  const { name } = useRoute();
  const [tab] = getTabList([name], true, undefined, undefined);
  const key = tab?.title ?? Object.entries(titles).find(([route]) => route === name)?.[1];
  const title = key && capitalize(t(key));
  const notice = (
    <View style={styles.page}>
      <Text style={[AppTheme.subtitle, AppTheme.centerText]}>This page is being built.</Text>
    </View>
  );
  if (tab) return <Screen title={title ?? ''}>{notice}</Screen>;
  return (
    <View style={styles.fill}>
      {title && <AppHeader title={title} />}
      {notice}
    </View>
  );
});

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing('lg') },
});
