import type { TextKey } from '@/i18n/keys';
import type { NavigationStack } from '@/store/selectors/navigationStack';
import type { StackRoutes } from '@/services/navigation/routes';
import { settings } from '@/settings';

export interface RouteEntry {
  name: keyof StackRoutes;
  /** The text in the header; "" leaves it empty. Without it the screen draws its own header. */
  title?: TextKey | '';
  /** The same as a fixed text. */
  label?: string;
  /** The header lies over the screen. */
  transparent?: boolean;
}

interface RouteGroup {
  /** Screens of a group stay open through a change of stack only while its key stays the same. */
  key?: string;
  routes: readonly RouteEntry[];
}

interface StackOptions {
  isWeb: boolean;
  /** The developers' area exists. */
  isDeveloper: boolean;
  /** A new owner is greeted first. */
  welcomeOwner: boolean;
}

/** The screens that exist for a stack. The first one shows when the stack is put in place. */
export function getRouteGroups(
  stack: NavigationStack,
  { isWeb, isDeveloper, welcomeOwner }: StackOptions,
): RouteGroup[] {
  switch (stack) {
    case 'auth':
      return [{ routes: isWeb ? auth : [{ name: 'home' }, ...auth] }, emailLinks];
    case 'registration':
      return [{ key: 'registration', routes: registration }, emailLinks];
    case 'admin':
    case 'employee': {
      const isAdmin = stack === 'admin';
      const groups = [
        isAdmin && welcomeOwner ? [{ name: 'welcome' } as const] : [],
        [{ name: 'dashboard' } as const],
        isAdmin ? admin : [],
        shared,
        isDeveloper ? developer : [],
        registration,
      ];
      return [...groups.filter(({ length }) => length > 0).map((routes) => ({ key: stack, routes })), emailLinks];
    }
    default:
      return [{ routes: [{ name: 'loading' }] }];
  }
}

/** A new password or a restored address ends every sign-in; the screen that tells of it stays. */
const emailLinks: RouteGroup = { routes: [{ name: 'verification' }] };

const auth: readonly RouteEntry[] = [{ name: 'login' }, { name: 'forgot', title: '', transparent: true }];

const registration: readonly RouteEntry[] = [
  { name: 'manage-companies' },
  { name: 'create-company' },
  { name: 'join-company-pin' },
  { name: 'create-company-profile' },
  { name: 'join-company' },
];

const admin: readonly RouteEntry[] = [
  { name: 'pending-invites', title: 'invite:emails_invited' },
  { name: 'push-settings', title: 'common:notifications' },
  { name: 'laid-off', title: 'common:deleted_employees' },
  { name: 'company-details' },
  { name: 'email-link' },
  { name: 'job-workdays' },
  { name: 'job-planner' },
  { name: 'employee-planner' },
  { name: 'link-employee' },
  { name: 'time-clock-settings' },
  { name: 'payroll-settings' },
  { name: 'client-settings', title: 'common:client_settings' },
  { name: 'invoice-settings', title: 'common:invoice_settings' },
];

const shared: readonly RouteEntry[] = [
  { name: 'schedule-summary' },
  { name: 'advanced-settings', title: 'common:advanced_settings' },
  ...(settings.SUPPORT_EMAIL ? [{ name: 'support', title: 'setting:support_title' } as const] : []),
  { name: 'about', title: 'Screen_Title:about' },
  { name: 'customize-export', title: 'export:customize' },
  { name: 'files', title: 'common:files' },
  { name: 'delete-account', title: 'setting:delete_account' },
  { name: 'change-password', title: 'setting:change_password' },
  { name: 'change-email', title: 'setting:change_email' },
  { name: 'language', title: 'Screen_Title:language' },
  { name: 'map' },
  { name: 'work-days', title: '' },
  { name: 'email-verification' },
  { name: 'web-fallback', title: '' },
  { name: 'task-chat' },
  { name: 'job-details' },
  { name: 'balance-history', title: 'common:balance_history' },
  { name: 'create-invoice' },
  { name: 'client', title: 'common:client' },
  { name: 'tab-bar-settings', title: 'setting:tab_bar_settings' },
];

/** For the makers' developers, so their titles are English in every language. */
const developer: readonly RouteEntry[] = [
  { name: 'developer-settings', label: 'Developer' },
  { name: 'view-as-company', title: '' },
  { name: 'database-functions', label: 'Database Functions' },
  { name: 'analytics', label: 'Analytics' },
  { name: 'analytics-detail', title: '' },
  { name: 'developer-email', title: '' },
  { name: 'clock-in-cache', title: '' },
];
