import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import { memo } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppLogoText } from '@/components/icons/brand';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { onInk } from '@/components/theme/surface';
import { AppTheme, colors, DRAWER_WIDTH, TAB_BAR_HEIGHT } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import type { BoundLookup } from '@/i18n';
import { withNamespaces } from '@/i18n/withNamespaces';
import { useAppSelector } from '@/store/hooks';
import { selectTabBarTabs } from './selectors';
import { TabItem } from './TabItem';

type TabBarProps = Pick<BottomTabBarProps, 'state' | 'navigation'>;

const isWeb = Platform.OS === 'web';

function Bar({ state, navigation, t }: TabBarProps & { t: BoundLookup<'common'> }) {
  const tabs = useAppSelector(selectTabBarTabs);
  const { bottom } = useSafeAreaInsets();
  const focused = focusedRoute(state);
  const activeIndex = tabs.findIndex(({ route }) => route === focused);
  return (
    <View
      {...onInk}
      role={isWeb ? 'banner' : undefined}
      style={[styles.bar, isWeb && styles.webBar, { paddingBottom: bottom }]}
    >
      {isWeb && <Wordmark onPress={() => tabs[0] && navigation.navigate(tabs[0].route)} />}
      <View role="tablist" style={[styles.tabs, isWeb ? styles.webTabs : AppTheme.borderLightTop]}>
        {tabs.map((tab, index) => (
          <TabItem
            key={tab.key}
            tab={tab}
            index={index}
            activeIndex={activeIndex}
            onPress={() => navigation.navigate(tab.route)}
            t={t}
          />
        ))}
      </View>
    </View>
  );
}

/** What happens inside the screens does not concern it. */
export const TabBar = memo(
  withNamespaces('common')(Bar),
  (before, after) => focusedRoute(before.state) === focusedRoute(after.state) && before.navigation === after.navigation,
);

const focusedRoute = ({ routes, index }: TabBarProps['state']): string | undefined => routes[index]?.name;

/** Stands over the drawer's column. */
function Wordmark({ onPress }: { onPress: () => void }) {
  const { webLayout } = useDimensions();
  if (!webLayout) return null;
  return (
    <PressSurface role="link" hoverStyle={null} onPress={onPress} style={styles.wordmark}>
      <AppLogoText height={TAB_BAR_HEIGHT - 42} />
    </PressSurface>
  );
}

const styles = StyleSheet.create({
  bar: { backgroundColor: colors.tabBarBg },
  webBar: { flexDirection: 'row', zIndex: 1, ...AppTheme.shadowBelow },
  wordmark: { width: DRAWER_WIDTH - 2, alignItems: 'center', justifyContent: 'center' },
  tabs: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-around' },
  webTabs: { flex: 1, maxWidth: 800 },
});
