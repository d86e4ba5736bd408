import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { QuietSurface } from '@/components/surfaces/QuietSurface';

interface ValueSurfaceProps {
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}

/** A value that is a button only while it can be changed. */
export const ValueSurface = ({ onPress, ...view }: ValueSurfaceProps) =>
  onPress ? <QuietSurface onPress={onPress} pressedStyle={null} {...view} /> : <View {...view} />;
