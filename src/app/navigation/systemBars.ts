import { NavigationBar } from 'expo-navigation-bar';
import { Platform } from 'react-native';
import { setStatusBar } from '@/components/theme/statusBar';
import { getNavigationBarColor, getStatusBarStyle } from './routeBars';

/** The bar itself lies clear over the screen; its buttons are light on ink and dark on white. */
export const changeAndroidNavigationColor = (color: 'blue' | 'white'): void =>
  NavigationBar.setStyle(color === 'blue' ? 'light' : 'dark');

/** Fits the system's bars to every route that comes to the front, and touches them only when something changes. */
export function createBarsFollower(): (route: string) => void {
  let applied: string | undefined;
  return (route) => {
    const [letters, color] = [getStatusBarStyle(route), getNavigationBarColor(route)];
    if (applied === `${letters} ${color}`) return;
    applied = `${letters} ${color}`;
    setStatusBar(letters);
    if (Platform.OS === 'android') changeAndroidNavigationColor(color);
  };
}
