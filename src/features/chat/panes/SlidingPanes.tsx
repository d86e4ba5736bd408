import type { ReactNode } from 'react';
import { Platform, Pressable, StyleSheet, View } from 'react-native';
import Animated, { type DerivedValue, interpolate, useAnimatedStyle } from 'react-native-reanimated';
import { PagerFrame, pageInView } from '@/components/scrolling/pager';
import { AppTheme, colors } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { SPACING } from './spacing';
import { Swipeable } from './Swipeable';
import type { PaneMotion } from './usePaneMotion';

export const CARD_RADIUS = 10;
/** The share of its way in which the right pane grows from a card to the whole window. */
export const GROWN = 0.2;

interface PaneProps {
  motion: PaneMotion;
  /** Of the card. */
  top: number;
  children: ReactNode;
}

/** The card of the list. In the wide layout it has a width and stands still. */
export function LeftPane({ motion, top, width, children }: PaneProps & { width?: number }) {
  const { isOpen, openAnimation, transition } = motion;
  const slide = useAnimatedStyle(() => ({ transform: [{ translateX: -40 * openAnimation.get() }] }));
  const veil = useAnimatedStyle(() => ({ opacity: 0.5 * transition.get() }));
  const place = width === undefined ? styles.besideStrip : [styles.besideChat, { width }];
  return (
    <Animated.View {...pageInView(!isOpen)} style={[styles.left, place, { marginTop: top }, slide]}>
      {children}
      <Animated.View pointerEvents="none" style={[styles.veil, veil]} />
    </Animated.View>
  );
}

/** Peeks in at the right edge of the screen, whatever the direction of the text, and slides over the list. */
export function SlidingPane({ motion, top, height, children }: PaneProps & { height: DerivedValue<number> }) {
  const { isOpen, transition, rightTranslate, gestures, openDrawer } = motion;
  const place = useAnimatedStyle(() => ({
    height: height.get(),
    transform: [
      { translateX: rightTranslate.get() },
      { translateY: interpolate(transition.get(), [0, GROWN], [top, 0], 'clamp') },
    ],
  }));
  const corners = useAnimatedStyle(() => ({
    borderRadius: interpolate(transition.get(), [0.15, GROWN], [CARD_RADIUS, 0], 'clamp'),
  }));
  const veil = useAnimatedStyle(() => ({ opacity: interpolate(transition.get(), [0, GROWN], [0.4, 0], 'clamp') }));
  return (
    <PagerFrame pointerEvents="box-none" style={StyleSheet.absoluteFill}>
      <Swipeable gesture={gestures.pane}>
        <Animated.View style={[styles.right, place]}>
          <Animated.View style={[styles.clip, corners]}>
            <View {...pageInView(isOpen)} style={AppTheme.flex}>
              {children}
            </View>
            <Animated.View pointerEvents="none" style={[styles.veil, veil]} />
            {!isOpen && (
              <Pressable aria-hidden accessible={false} tabIndex={-1} onPress={openDrawer} style={styles.cover} />
            )}
          </Animated.View>
        </Animated.View>
      </Swipeable>
    </PagerFrame>
  );
}

const OVERHANG = 30;
const STRIP = 55 + SPACING - (Platform.OS === 'web' ? 3 : 6);
const cover = { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0 } as const;

const styles = StyleSheet.create({
  left: { ...AppTheme.shadowLight, overflow: 'hidden', backgroundColor: colors.white },
  besideStrip: {
    flex: 1,
    borderTopStartRadius: CARD_RADIUS,
    borderTopEndRadius: CARD_RADIUS,
    ...(isRTL
      ? { marginEnd: -OVERHANG, paddingEnd: OVERHANG, marginStart: STRIP }
      : { marginStart: -OVERHANG, paddingStart: OVERHANG, marginEnd: STRIP }),
  },
  besideChat: { borderRadius: CARD_RADIUS },
  right: { ...AppTheme.shadow, borderRadius: CARD_RADIUS },
  clip: { flex: 1, overflow: 'hidden', backgroundColor: colors.white },
  cover,
  veil: { ...cover, backgroundColor: colors.white },
});
