import { createContext, type ReactNode, use, useMemo } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';

/** By how much the calendar is higher than when it is closed; negative while it is scrolled away. */
export const CalendarContext = createContext<{ calendarPosition: SharedValue<number> | 0 }>({ calendarPosition: 0 });

/** Around a screen's calendar and all that makes room for it. */
export function CalendarProvider({ children }: { children: ReactNode }) {
  const calendarPosition = useSharedValue(0);
  const value = useMemo(() => ({ calendarPosition }), [calendarPosition]);
  return <CalendarContext value={value}>{children}</CalendarContext>;
}

/** Moves down as the calendar opens. */
export function CalendarTranslateContainer({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const { calendarPosition } = use(CalendarContext);
  const place = useAnimatedStyle(() => ({
    transform: [{ translateY: calendarPosition === 0 ? 0 : Math.max(0, calendarPosition.get()) }],
  }));
  return <Animated.View style={[style, place]}>{children}</Animated.View>;
}
