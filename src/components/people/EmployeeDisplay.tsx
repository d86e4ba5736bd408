import { memo, type ReactNode, useEffect } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { deviceNumber } from '@/domain/utils/format';
import { Avatar, type AvatarUser } from './Avatar';
import { isRTL } from '../theme/direction';
import { shownAvatars } from './personName';
import { Text } from '../text/Text';
import { AppTheme, colors } from '../theme';

interface EmployeeDisplayProps {
  /** User ids, in the order of their avatars. */
  ids: readonly string[];
  userCache: Readonly<Record<string, AvatarUser>>;
  /** An avatar's diameter. */
  size?: number;
  /** The room that the row may take. */
  width?: number;
  maxEmployees?: number;
  style?: StyleProp<ViewStyle>;
}

/** Of the white ring that keeps avatars apart. */
const RING = 2;
const OVERLAP = 3;

/** Overlapping avatars, and the number of those that find no room. */
export const EmployeeDisplay = memo(function EmployeeDisplay(props: EmployeeDisplayProps) {
  const { ids, userCache, size = 35, width, maxEmployees, style } = props;
  const shown = ids.slice(0, shownAvatars({ width, size, maxEmployees }));
  const rest = ids.length - shown.length;
  const step = size - OVERLAP;
  const side = size + 2 * RING;
  const names = ids.flatMap((id) => userCache[id]?.name ?? []).join(', ');
  return (
    <View role="img" accessibilityLabel={names} style={[styles.row, { minHeight: size, maxHeight: size }, style]}>
      {shown.map((id, index) => (
        <Place key={id} distance={index * step} side={side}>
          <Avatar user={userCache[id]} size={size} />
        </Place>
      ))}
      {rest > 0 && (
        <View style={[styles.place, { width: side, height: side, start: shown.length * step + 4 }]}>
          <Text numberOfLines={1} style={[AppTheme.textLarge, styles.rest]}>{`+${deviceNumber.format(rest)}`}</Text>
        </View>
      )}
    </View>
  );
});

const SLIDE = { duration: 800, easing: Easing.out(Easing.circle) };

/** Slides when somebody before it leaves the row or joins it. */
function Place({ distance, side, children }: { distance: number; side: number; children: ReactNode }) {
  const position = useSharedValue(distance);
  useEffect(() => position.set(withTiming(distance, SLIDE)), [position, distance]);
  const slide = useAnimatedStyle(() => ({ transform: [{ translateX: isRTL ? -position.get() : position.get() }] }));
  return (
    <Animated.View style={[styles.place, styles.ring, { width: side, height: side, borderRadius: side / 2 }, slide]}>
      {children}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  row: { flex: 1 },
  place: { position: 'absolute', top: -RING, start: 0, alignItems: 'center', justifyContent: 'center' },
  ring: { backgroundColor: colors.white },
  rest: { color: colors.empty },
});
