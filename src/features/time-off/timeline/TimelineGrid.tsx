import { useEffect, useRef } from 'react';
import { type ScrollView as NativeScrollView, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedScrollHandler, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { useLayoutSize } from '@/components/hooks/hooks';
import { scrollDefaults, ScrollView } from '@/components/scrolling/ScrollView';
import { AppTheme, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { AvatarBlock, AVATARS_WIDTH, Bars, DayLabels, LABELS_HEIGHT } from './gridParts';
import type { TimelineGridProps } from './gridProps';
import { DAY_WIDTH } from './rows';

/** The labels lie inside the sideways scroller; the avatars follow the other one on the UI thread. */
export function TimelineGrid({ scrollTarget, contentStyle, ...bars }: TimelineGridProps) {
  const sideways = useRef<NativeScrollView>(null);
  const scrollY = useSharedValue(0);
  const onScroll = useAnimatedScrollHandler(({ contentOffset }) => scrollY.set(contentOffset.y));
  const following = useAnimatedStyle(() => ({ transform: [{ translateY: -scrollY.get() }] }));

  const { handleLayout, layout } = useLayoutSize();
  const width = layout?.width;
  const fullWidth = bars.days.length * DAY_WIDTH;
  useEffect(() => {
    if (width === undefined) return;
    // Phones count from the left in both directions.
    sideways.current?.scrollTo({ x: isRTL ? fullWidth - width - scrollTarget : scrollTarget, animated: true });
  }, [scrollTarget, width, fullWidth]);

  return (
    <View style={styles.grid}>
      <View style={styles.avatars}>
        <Animated.View style={following}>
          {bars.rows.map(({ userId }) => (
            <AvatarBlock key={userId} userId={userId} />
          ))}
        </Animated.View>
      </View>
      <ScrollView ref={sideways} horizontal bounces={false} onLayout={handleLayout}>
        <View>
          <DayLabels days={bars.days} />
          <Animated.ScrollView
            {...scrollDefaults}
            nestedScrollEnabled
            scrollEventThrottle={1}
            onScroll={onScroll}
            contentContainerStyle={contentStyle}
          >
            <Bars {...bars} />
          </Animated.ScrollView>
        </View>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flex: 1, flexDirection: 'row' },
  avatars: {
    ...AppTheme.borderLightTop,
    width: AVATARS_WIDTH + spacing('lg'),
    marginTop: LABELS_HEIGHT - 1,
    overflow: 'hidden',
  },
});
