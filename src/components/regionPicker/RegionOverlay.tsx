import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import type { Lookup } from '@/i18n';
import { Text } from '../text/Text';
import { AppTheme, colors } from '../theme';
import { RegionItem } from './RegionItem';
import type { WheelRow } from './useRowsInSight';
import { ITEM_HEIGHT } from './wheel';

interface RegionOverlayProps {
  rows: readonly WheelRow[];
  /** How far the wheel has turned. */
  offset: SharedValue<number>;
  top: number;
  t: Lookup;
}

/** The band in the middle: a second list that moves with the wheel and tells the names. */
export const RegionOverlay = memo(function RegionOverlay({ rows, offset, top, t }: RegionOverlayProps) {
  const turned = useAnimatedStyle(() => ({ transform: [{ translateY: -offset.get() }] }));
  return (
    <View style={[styles.band, { top }]}>
      {rows.length === 0 && (
        <Text role="status" style={AppTheme.titleExtraLargeWhite}>
          {t('common:no_results')}
        </Text>
      )}
      <Animated.View aria-hidden style={[styles.list, turned]}>
        {rows.map(({ region: { name, alpha2 }, index }) => (
          <RegionItem key={alpha2} showName name={name} code={alpha2} index={index} color={colors.white} />
        ))}
      </Animated.View>
    </View>
  );
});

const styles = StyleSheet.create({
  band: {
    position: 'absolute',
    start: 0,
    end: 0,
    height: ITEM_HEIGHT,
    paddingHorizontal: 20,
    justifyContent: 'center',
    overflow: 'hidden',
    backgroundColor: colors.highlight,
    pointerEvents: 'none',
  },
  list: { position: 'absolute', top: 0, start: 20, end: 20 },
});
