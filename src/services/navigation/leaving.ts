import { Platform } from 'react-native';
import type { NavigationStack } from '@/store/selectors';
import type { StackRoutes } from './routes';
import type { AppNavigation } from './useAppNavigation';

/** The screen on which a stack begins; none while it is not known who is signed in. */
export function getTopRoute(stack: NavigationStack): keyof StackRoutes | undefined {
  switch (stack) {
    case 'auth':
      return Platform.OS === 'web' ? 'login' : 'home';
    case 'load':
      return 'loading';
    case 'registration':
      return 'manage-companies';
    case 'admin':
    case 'employee':
      return 'dashboard';
    default:
      return undefined;
  }
}

/** Leaves for the stack's first screen, also when a link opened this one with nothing beneath it. */
export function forceGoBack(navigation: AppNavigation, stack: NavigationStack): void {
  if (navigation.canGoBack()) {
    navigation.popToTop();
    return;
  }
  const topRoute = getTopRoute(stack);
  if (topRoute) navigation.replace(topRoute);
}

/** Leaves a page whose record is gone, so that the browser's Back does not return to it. */
export function leaveForJobs(navigation: AppNavigation): void {
  navigation.popToTop();
  navigation.navigate('jobs');
}

/** Opens somebody's hours: one's own in the tab for them, others' in a planner, which is for admins only. */
export function navigationToEmployeeHoursScreen(
  navigation: AppNavigation,
  isAdmin: boolean,
  activeUserId: string | null,
  employeeId: string,
  initialFilter?: string,
  initialDate?: string,
): void {
  const start = { initialDate, initialFilter };
  if (employeeId === activeUserId) navigation.navigate('my-hours', { employeeId: null, ...start });
  else if (isAdmin) navigation.navigate('employee-planner', { employeeId, ...start });
}
