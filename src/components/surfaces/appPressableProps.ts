import type { ReactNode } from 'react';
import { type ColorValue, type PressableProps, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

export interface AppPressableProps extends Omit<PressableProps, 'children' | 'style' | 'delayLongPress'> {
  /** How long a press is held before `onLongPress` runs, in ms. */
  longPressDelay?: number;
  underlayColor?: ColorValue;
  /** The underlay's opacity when it is fully shown. */
  underlayOpacity?: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export const { underlay } = StyleSheet.create({
  underlay: { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0 },
});
