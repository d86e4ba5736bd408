import {
  createContext,
  type ReactNode,
  type RefObject,
  type SyntheticEvent,
  type TouchEvent,
  use,
  useMemo,
  useRef,
  useState,
  type WheelEvent,
} from 'react';
import { Platform, type StyleProp, View, type ViewProps, type ViewStyle } from 'react-native';
import Animated, { type SharedValue, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { useDimensions } from '@/components/theme/useDimensions';
import { SWIPE_DISTANCE } from '../pager/overlays';

interface CalendarContextValue {
  /** By how much the calendar is higher than when it is closed; negative while it is scrolled away. */
  calendarPosition: SharedValue<number> | 0;
  /** Closes the calendar; empty while it is closed. */
  closeRef?: RefObject<(() => void) | undefined>;
  /** How high the calendar is when it is open. */
  openHeight: number;
  setOpenHeight?: (height: number) => void;
}

export const CalendarContext = createContext<CalendarContextValue>({ calendarPosition: 0, openHeight: 0 });

/** Around a screen's calendar and all that makes room for it. */
export function CalendarProvider({ children }: { children: ReactNode }) {
  const calendarPosition = useSharedValue(0);
  const closeRef = useRef<() => void>(undefined);
  const [openHeight, setOpenHeight] = useState(0);
  const value = useMemo(
    () => ({ calendarPosition, closeRef, openHeight, setOpenHeight }),
    [calendarPosition, openHeight],
  );
  return <CalendarContext value={value}>{children}</CalendarContext>;
}

/**
 * What scrolls below the calendar, and with it the calendar itself. In browsers, a wheel or a finger that goes on to the end
 * closes the calendar, which would keep the end of the list out of sight.
 */
export function CalendarFrame({ isStill, ...view }: ViewProps & { /** It scrolls by itself. */ isStill: boolean }) {
  const { closeRef } = use(CalendarContext);
  const start = useRef<TouchEvent['touches'][number]>(undefined);
  const swipes = {
    onWheel(event: WheelEvent) {
      if (event.deltaY > Math.abs(event.deltaX) && isInside(event)) closeRef?.current?.();
    },
    onTouchStart: ({ touches }: TouchEvent) => void (start.current = touches[0]),
    onTouchMove(event: TouchEvent) {
      const [from, to] = [start.current, event.touches[0]];
      if (!from || !to || !isInside(event)) return;
      const way = from.clientY - to.clientY;
      if (way > SWIPE_DISTANCE && way > Math.abs(from.clientX - to.clientX)) closeRef?.current?.();
    },
  };
  return <View {...view} {...(Platform.OS === 'web' && isStill && (swipes as object))} />;
}

/** Not of a dialog that was opened from inside. */
const isInside = ({ currentTarget, target }: SyntheticEvent) => currentTarget.contains(target as Node);

/** On a desk the open calendar leaves in use what lies below it: a press there does what it hits, and closes the calendar. */
function useClosingPress(): object {
  const { closeRef } = use(CalendarContext);
  return Platform.OS === 'web'
    ? { onPointerUp: (event: SyntheticEvent) => void (isInside(event) && closeRef?.current?.()) }
    : {};
}

/** What floats over the list. */
export const BelowCalendar = (view: ViewProps) => <View {...view} {...useClosingPress()} />;

/** The list, which moves down as the calendar opens. */
export function CalendarTranslateContainer({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const { calendarPosition } = use(CalendarContext);
  const press = useClosingPress();
  const place = useAnimatedStyle(() => ({
    transform: [{ translateY: calendarPosition === 0 ? 0 : Math.max(0, calendarPosition.get()) }],
  }));
  return (
    <Animated.View {...press} style={[style, place]}>
      {children}
    </Animated.View>
  );
}

/** What the bars above the calendar, a part of the list and a floating button take. */
const HEIGHT_AROUND = 265;

/** Whether the open calendar leaves the list below it in use, with its buttons. */
export function useRoomBelowCalendar(): boolean {
  const { webLayout, height } = useDimensions();
  const { openHeight } = use(CalendarContext);
  return Platform.OS === 'web' && webLayout && height - openHeight >= HEIGHT_AROUND;
}
