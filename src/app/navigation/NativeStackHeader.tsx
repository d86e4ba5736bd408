import type { NativeStackHeaderProps } from '@react-navigation/native-stack';
import { AppHeader } from '@/components/screen/AppHeader';

/** The header of every screen that does not draw its own. */
export const NativeStackHeader = ({ options }: NativeStackHeaderProps) => (
  <AppHeader
    headerTint={options.headerTintColor}
    headerTitle={typeof options.headerTitle === 'string' ? options.headerTitle : undefined}
    transparent={options.headerTransparent}
  />
);
