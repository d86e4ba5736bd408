import type { ReactNode } from 'react';
import { type ColorValue, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { MotionView } from '../motion/MotionView';
import { colors } from '../theme';

interface LoadingPlaceholderProps {
  loading?: boolean;
  width?: number;
  height?: number;
  backgroundColor?: ColorValue;
  /** Of the box, or of the view around the content. */
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Stands in for a value while it loads. */
export function LoadingPlaceholder(props: LoadingPlaceholderProps) {
  const { loading = false, width, height, backgroundColor = colors.lightGrey, style, children } = props;
  if (!loading) return <View style={style}>{children}</View>;
  return <MotionView aria-busy style={[styles.box, pulse, { width, height, backgroundColor }, style]} />;
}

const pulse = {
  animationName: { from: { opacity: 1 }, to: { opacity: 0.6 } },
  animationDuration: 600,
  animationTimingFunction: 'ease-in-out',
  animationDirection: 'alternate',
  animationIterationCount: 'infinite',
} as const;

const styles = StyleSheet.create({ box: { borderRadius: 5 } });
