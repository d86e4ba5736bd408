import type { RouteName } from '@/services/navigation/routes';

const darkStatusBar: readonly string[] = [
  'chat',
  'home',
  'create-company',
  'create-company-profile',
  'map',
  'verification',
  'email-verification',
] satisfies RouteName[];

const inkNavigationBar: readonly string[] = ['login', 'forgot', 'company-details'] satisfies RouteName[];

/** The buttons or letters of the system's bar that suit the screen behind them. */
export const getStatusBarStyle = (route: string): 'dark' | 'light' =>
  darkStatusBar.includes(route) ? 'dark' : 'light';
export const getNavigationBarColor = (route: string): 'blue' | 'white' =>
  inkNavigationBar.includes(route) ? 'blue' : 'white';
