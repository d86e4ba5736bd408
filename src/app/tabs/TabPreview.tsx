import { type ReactNode, useLayoutEffect } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { isRTL } from '@/components/theme/direction';
import { onInk, surface } from '@/components/theme/surface';
import { AppTheme, BORDER_RADIUS, colors, MAX_CENTER_MODAL_WIDTH, spacing, TAB_BAR_HEIGHT } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import type { Lookup } from '@/i18n';
import type { TabRoute } from '@/services/navigation/routes';
import { orderWhileHeld } from './arrangeTabs';
import { moreTab, type TabConfig } from './catalogue';
import { TabItem } from './TabItem';

interface TabPreviewProps {
  tabs: readonly TabConfig[];
  onReorder: (routes: TabRoute[]) => void;
  t: Lookup;
}

/** The bar as it will be. Its tabs are dragged into their order, by finger, mouse or arrow keys. */
export function TabPreview({ tabs, onReorder, t }: TabPreviewProps) {
  const window = useDimensions();
  const width = Math.min(MAX_CENTER_MODAL_WIDTH, window.width - 2 * spacing('md'));
  const cellWidth = width / (tabs.length + 1);
  const routes = tabs.map(({ route }) => route);
  const order = useSharedValue(routes);
  const held = useSharedValue<Held | null>(null);
  useLayoutEffect(() => order.set(tabs.map(({ route }) => route)), [tabs, order]);

  return (
    <View {...onInk} role="list" style={[styles.bar, { width }]}>
      {tabs.map((tab, index) => (
        <DraggableCell key={tab.key} {...{ route: tab.route, index, width: cellWidth, routes, order, held, onReorder }}>
          <TabItem tab={tab} index={index} activeIndex={index} t={t} />
        </DraggableCell>
      ))}
      <View role="listitem" style={{ width: cellWidth, marginStart: cellWidth * tabs.length }}>
        <TabItem tab={moreTab} index={0} activeIndex={0} t={t} />
      </View>
    </View>
  );
}

interface Held {
  route: TabRoute;
  /** Where its start is, from the bar's start. */
  x: number;
}

interface DraggableCellProps {
  route: TabRoute;
  index: number;
  width: number;
  routes: TabRoute[];
  /** The order that shows, ahead of the chosen one while a cell is held. */
  order: SharedValue<TabRoute[]>;
  held: SharedValue<Held | null>;
  onReorder: (routes: TabRoute[]) => void;
  children: ReactNode;
}

const forward = isRTL ? -1 : 1;

function DraggableCell({ route, index, width, routes, order, held, onReorder, children }: DraggableCellProps) {
  const start = index * width;
  const end = (routes.length - 1) * width;

  const cellStyle = useAnimatedStyle(() => {
    const place = order.get().indexOf(route);
    const holding = held.get();
    const isHeld = holding?.route === route;
    // A tab that has just been chosen is not in the order yet.
    const x = isHeld ? holding.x : withTiming((place < 0 ? index : place) * width * forward);
    return { zIndex: isHeld ? 1 : 0, transform: [{ translateX: x }] };
  });
  const liftStyle = useAnimatedStyle(() => ({ opacity: withTiming(held.get()?.route === route ? 1 : 0) }));

  const drag = Gesture.Pan()
    .withTestId(route)
    .minDistance(0)
    .onBegin(() => {
      if (!held.get()) held.set({ route, x: start * forward });
    })
    .onUpdate(({ translationX }) => {
      if (held.get()?.route !== route) return;
      const x = Math.min(Math.max(start + translationX * forward, 0), end);
      held.set({ route, x: x * forward });
      order.set(orderWhileHeld(routes, route, x, width));
    })
    .onFinalize(() => {
      if (held.get()?.route !== route) return;
      held.set(null);
      if (order.get().indexOf(route) !== index) scheduleOnRN(onReorder, order.get());
    });

  const moveBy = (places: number) => {
    const moved = orderWhileHeld(routes, route, start + places * width, width);
    if (moved.indexOf(route) !== index) onReorder(moved);
  };
  return (
    <GestureDetector gesture={drag}>
      <Animated.View
        {...surface({ focus: 'inside' })}
        {...arrowKeys(moveBy)}
        role="listitem"
        style={[styles.cell, { width }, cellStyle]}
      >
        <Animated.View style={[StyleSheet.absoluteFill, styles.lifted, liftStyle]} />
        {children}
      </Animated.View>
    </GestureDetector>
  );
}

/** In the browser a focused cell moves with the arrow keys. */
function arrowKeys(moveBy: (places: number) => void): object {
  if (Platform.OS !== 'web') return {};
  return {
    tabIndex: 0,
    onKeyDown: ({ key }: { key: string }) => {
      if (key === 'ArrowRight') moveBy(forward);
      if (key === 'ArrowLeft') moveBy(-forward);
    },
  };
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignSelf: 'center',
    height: TAB_BAR_HEIGHT,
    marginBottom: spacing('md'),
    overflow: 'hidden',
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.tabBarBg,
  },
  cell: { position: 'absolute', start: 0, top: 0, flexDirection: 'row', cursor: 'pointer' },
  lifted: { backgroundColor: colors.secondaryLight, ...AppTheme.shadowDark },
});
