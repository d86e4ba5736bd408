import { NavigationBar } from 'expo-navigation-bar';
import { StatusBar } from 'expo-status-bar';
import { Platform } from 'react-native';
import { getNavigationBarColor, getStatusBarStyle } from './routeBars';

/** From here on the buttons of Android's navigation bar can be dark. */
const FIRST_WITH_BAR_COLORS = 26;

/** The bar itself lies clear over the screen; its buttons are light on ink and dark on white. */
export const changeAndroidNavigationColor = (color: 'blue' | 'white'): void =>
  NavigationBar.setStyle(color === 'blue' ? 'dark' : 'light');

/** Fits the system's bars to every route that comes to the front, and touches them only when something changes. */
export function createBarsFollower(): (route: string) => void {
  let applied: string | undefined;
  return (route) => {
    if (Platform.OS === 'android' && Platform.Version < FIRST_WITH_BAR_COLORS) return;
    const next = Platform.OS === 'android' ? getNavigationBarColor(route) : getStatusBarStyle(route);
    if (next === applied) return;
    applied = next;
    if (next === 'blue' || next === 'white') changeAndroidNavigationColor(next);
    else StatusBar.setStyle(next, true);
  };
}
