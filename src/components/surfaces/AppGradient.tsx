import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { AppTheme, colors, type Theme } from '../theme';

interface AppGradientProps {
  theme?: Pick<Theme, 'appGradientStart' | 'appGradientEnd'>;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** The ground of sign-in and set-up screens: light at the top, one dark colour from the middle down. */
export function AppGradient({ theme, style, children }: AppGradientProps) {
  const start = theme?.appGradientStart ?? colors.secondaryUnderlay;
  const end = theme?.appGradientEnd ?? colors.secondary;
  return (
    <LinearGradient colors={[start, end, end]} style={[AppTheme.flex, style]}>
      {children}
    </LinearGradient>
  );
}
