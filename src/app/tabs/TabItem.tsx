import { Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { type CSSTransitionProperties } from 'react-native-reanimated';
import { Icon } from '@/components/icons/Icon';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { surface } from '@/components/theme/surface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, TAB_BAR_HEIGHT } from '@/components/theme';
import type { Lookup } from '@/i18n';
import type { TabConfig } from './catalogue';
import { ChatBubble } from './ChatBubble';

interface TabItemProps {
  tab: TabConfig;
  index: number;
  activeIndex: number;
  /** Without it the tab is only looked at. */
  onPress?: () => void;
  t: Lookup;
  style?: StyleProp<ViewStyle>;
}

export function TabItem({ tab, index, activeIndex, onPress, t, style }: TabItemProps) {
  const active = index === activeIndex;
  const content = (
    <>
      <View style={styles.icon}>
        <Icon svgId={tab.icon} size={ICON_SIZE} tint={active ? colors.activeIcon : colors.inactiveIcon} />
        {tab.route === 'chat' && <ChatBubble />}
      </View>
      <Text
        allowFontScaling={false}
        numberOfLines={1}
        style={[AppTheme.titleTab, styles.title, active && { color: colors.activeIcon }]}
      >
        {t(tab.title)}
      </Text>
      {Platform.OS === 'web' && onPress && <Animated.View style={[styles.line, fading, { opacity: active ? 1 : 0 }]} />}
    </>
  );
  if (!onPress) return <View style={[styles.tab, style]}>{content}</View>;
  return (
    <ChoiceSurface
      {...surface({ focus: 'inside' })}
      role="tab"
      aria-selected={active}
      onPress={onPress}
      hoverStyle={styles.hovered}
      pressedStyle={styles.pressed}
      style={[styles.tab, style]}
    >
      {content}
    </ChoiceSurface>
  );
}

const ICON_SIZE = 26;

const fading: CSSTransitionProperties = { transitionProperty: 'opacity', transitionDuration: 200 };

const styles = StyleSheet.create({
  tab: {
    flex: 1,
    height: TAB_BAR_HEIGHT,
    paddingHorizontal: 2.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  hovered: { backgroundColor: colors.header },
  pressed: { backgroundColor: colors.secondaryLight },
  icon: { width: ICON_SIZE, alignItems: 'center' },
  title: { maxWidth: '100%', marginTop: 3, textAlign: 'center', textTransform: 'uppercase' },
  line: { position: 'absolute', start: 0, end: 0, bottom: 0, height: 4, backgroundColor: colors.highlight },
});
