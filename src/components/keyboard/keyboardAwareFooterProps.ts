import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { AppTheme, colors } from '../theme';

export interface KeyboardAwareFooterProps {
  /** Usually one button. */
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  containerStyle?: StyleProp<ViewStyle>;
}

export const FOOTER_HEIGHT = 80;

export const footerStyles = StyleSheet.create({
  container: { backgroundColor: colors.secondary, ...AppTheme.shadowAbove },
  bar: { height: FOOTER_HEIGHT, justifyContent: 'center' },
});
