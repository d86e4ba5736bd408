import type { NavigationState, PartialState } from '@react-navigation/native';
import { VerificationModes } from '@/domain/constants';
import { isTabRoute, type RouteName, type TabRoute } from '@/services/navigation/routes';

type State = NavigationState | PartialState<NavigationState>;

/** The path of a screen is its name. These have no address: an address that names them opens the first screen. */
const withoutAddress: readonly string[] = [
  'home',
  'loading',
  'welcome',
  'dashboard',
  'advanced-settings',
  'map',
  'clock-in-cache',
] satisfies RouteName[];

/** The settings of a company were always called so in the address. */
const COMPANY_PATH = 'company-settings';

const plannerLink = ['action', 'date', 'workDay', 'schedule'];

/** The parameters that an address may carry; all are texts. Records and lists never show there. */
const parameters: { readonly [Name in RouteName]?: readonly string[] } = {
  forgot: ['email'],
  verification: ['mode', 'oobCode'],
  'create-company-profile': ['companyPin', 'linkId'],
  'company-details': ['setting'],
  'email-link': ['placement'],
  'link-employee': ['placement'],
  'job-workdays': ['jobId'],
  'job-planner': ['jobId', 'initialDate', 'initialFilter', 'workDay', 'schedule'],
  'employee-planner': ['employeeId', 'initialDate', 'initialFilter', ...plannerLink],
  'schedule-summary': ['currentDate', 'dateKey', 'jobId', 'userId'],
  files: ['parent', 'title'],
  'web-fallback': ['uri'],
  'task-chat': ['chatId', 'instructionType', 'scheduleId', 'jobId', 'instructionId'],
  'job-details': ['jobId'],
  'balance-history': ['policy', 'user'],
  'create-invoice': ['id', 'client'],
  client: ['id'],
  planner: plannerLink,
  chat: ['chat'],
  employees: ['edit'],
  'work-day-tasks': ['view'],
  'time-off': ['filter', 'start', 'end', 'date'],
  'my-hours': ['initialDate', 'initialFilter', ...plannerLink],
  'export-timesheets': ['dateKey', 'employeeId'],
};

/** A code works once: kept in the address, it would be tried again at every reload. That of a new password waits. */
const usedOnce: readonly string[] = ['mode', 'oobCode'];
const isUsed = (key: string, params: object = {}): boolean =>
  usedOnce.includes(key) &&
  ('isUsed' in params || !('mode' in params && params.mode === VerificationModes.RESET_PASSWORD));

export const createAddresses = (routeNames: readonly string[]) => ({
  /** The screen that an address names, or nothing for an address that names none. */
  read(address: string): PartialState<NavigationState> | undefined {
    const { pathname, searchParams } = new URL(`http://localhost${address}`);
    const path = pathname.replace(/^\/|\/$/g, '');
    const name = path === COMPANY_PATH ? 'company-details' : path;
    if (!routeNames.includes(name) || withoutAddress.includes(name) || path === 'company-details') return undefined;
    // Links from e-mails are applied by the link handling, which waits for the right moment.
    if (searchParams.has('deep_link_value')) return undefined;
    const params: Record<string, string> = {};
    for (const key of parametersOf(name)) {
      const value = searchParams.get(key);
      if (value) params[key] = value;
    }
    if (name === 'verification' && !params.oobCode) return undefined;
    const route = { name, params };
    return { routes: [isTabRoute(name) ? { name: 'dashboard', state: { routes: [route] } } : route] };
  },

  /** The address of the screen in front. Nothing while a company loads: then the address stays as it is. */
  write(state: State): string | undefined {
    const { name, params } = focusedRoute(state);
    if (name === 'loading') return undefined;
    if (!name || withoutAddress.includes(name)) return '/';
    const query = new URLSearchParams();
    for (const key of parametersOf(name)) {
      const value = Object.entries(params ?? {}).find(([other]) => other === key)?.[1];
      if (typeof value === 'string' && value && !isUsed(key, params)) query.set(key, value);
    }
    const path = name === 'company-details' ? COMPANY_PATH : name;
    return `/${path}${query.size ? `?${query}` : ''}`;
  },
});

const parametersOf = (name: string): readonly string[] =>
  Object.entries(parameters).find(([route]) => route === name)?.[1] ?? [];

interface Opened {
  name?: string;
  params?: object;
}

function focusedRoute({ routes, index = routes.length - 1 }: State): Opened {
  const route = routes[index];
  if (route?.state) return focusedRoute(route.state);
  const params = route?.params;
  // A navigator that has not drawn yet only knows from its parameters which screen it will open.
  if (route?.name !== 'dashboard' || !params || !('screen' in params) || !isTab(params.screen)) return route ?? {};
  const inner = 'params' in params && typeof params.params === 'object' ? params.params : undefined;
  return { name: params.screen, params: inner ?? undefined };
}

const isTab = (name: unknown): name is TabRoute => typeof name === 'string' && isTabRoute(name);
