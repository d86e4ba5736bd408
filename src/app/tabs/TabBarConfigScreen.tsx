import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { CardPage } from '@/components/screen/CardPage';
import { SettingsItem } from '@/components/settings/SettingsItem';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { capitalize } from '@/domain/utils/format';
import type { Lookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import type { TabRoute } from '@/services/navigation/routes';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { isAdmin } from '@/store/selectors';
import { defaultAdminTabs, defaultEmployeeTabs } from '@/store/slices/tabBar';
import { toggleTab } from './arrangeTabs';
import { allTabs, getTabList, moreTab } from './catalogue';
import { selectTabRights, selectTabs, selectTabsChanged } from './selectors';
import { TabPreview } from './TabPreview';

/** Lets the check mark start before the whole dashboard follows the new choice. */
const STORE_DELAY = 60;

/** Where members choose the tabs of their bar and the order. */
export const TabBarConfigScreen = withNamespaces('common')(({ t }: { t: Lookup }) => {
  const { chosen, choose, reorder, reset } = useChosenTabs();
  const changed = useAppSelector(selectTabsChanged);
  const rights = useAppSelector(selectTabRights);
  const { bottom } = useSafeAreaInsets();
  const tabs = getTabList(allTabs, ...rights).filter((tab) => tab !== moreTab);
  return (
    <View style={[AppTheme.container, { paddingBottom: bottom }]}>
      <CardPage>
        <View style={styles.intro}>
          <Text role="heading" style={AppTheme.titleLarge}>
            Customize your tab bar
          </Text>
          <Text style={AppTheme.textMeta}>
            Select the screens you use frequently so you can find them quickly on your tab bar.
          </Text>
          <PressSurface disabled={!changed} hoverStyle={null} onPress={reset} style={styles.reset}>
            <Text style={changed ? AppTheme.altText : AppTheme.textMeta}>
              {t(changed ? 'common:use_default_tabs' : 'common:using_default_tabs')}
            </Text>
          </PressSurface>
        </View>
        <View style={AppTheme.borderLightBottom} />
        {tabs.map((tab, index) => (
          <SettingsItem
            key={tab.key}
            role="checkbox"
            aria-checked={chosen.includes(tab)}
            icon={tab.icon}
            iconTint={colors.text}
            title={capitalize(t(tab.title))}
            lastItem={index === tabs.length - 1}
            onPress={() => choose(tab.route)}
            RightComponent={chosen.includes(tab) && <AnimatedCheck />}
          />
        ))}
      </CardPage>
      <View style={AppTheme.borderLightTop}>
        <Text role="heading" style={[AppTheme.subtitle, AppTheme.settingsListContainer, styles.order]}>
          Drag to reorder
        </Text>
      </View>
      <TabPreview tabs={chosen} onReorder={reorder} t={t} />
    </View>
  );
});

/** The choice follows presses at once, the store a moment later. Other changes of the store do not reach it. */
function useChosenTabs() {
  const dispatch = useAppDispatch();
  const admin = useAppSelector(isAdmin);
  const rights = useAppSelector(selectTabRights);
  const stored = useAppSelector(selectTabs);
  const list = (routes: readonly string[]) => getTabList(routes, ...rights).filter((tab) => tab !== moreTab);
  const [chosen, setChosen] = useState(() => list(stored));
  const waiting = useRef<ReturnType<typeof setTimeout>[]>([]);

  const store = (routes: TabRoute[]) =>
    dispatch({ type: admin ? 'CHANGE_ADMIN_TABS' : 'CHANGE_EMPLOYEE_TABS', tabs: [...routes, moreTab.route] });
  const forgetWaiting = () => waiting.current.splice(0).forEach(clearTimeout);

  return {
    chosen,
    choose(route: TabRoute) {
      const routes = toggleTab(
        chosen.map((tab) => tab.route),
        route,
      );
      setChosen(list(routes));
      waiting.current.push(setTimeout(() => store(routes), STORE_DELAY));
    },
    reorder(routes: TabRoute[]) {
      forgetWaiting();
      setChosen(list(routes));
      store(routes);
    },
    reset() {
      forgetWaiting();
      setChosen(list(admin ? defaultAdminTabs : defaultEmployeeTabs));
      dispatch({ type: 'SET_DEFAULT_TABS' });
    },
  };
}

const styles = StyleSheet.create({
  intro: { padding: spacing('lg'), gap: spacing('sm') },
  reset: { alignSelf: 'flex-start', paddingVertical: spacing('xs') },
  order: { paddingHorizontal: spacing('lg'), paddingVertical: spacing('md') },
});
