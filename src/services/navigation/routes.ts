import type { NavigatorScreenParams } from '@react-navigation/native';
import type { CompanySettingLinks, DateKeys, VerificationModes } from '@/domain/constants';
import type { DateRange } from '@/domain/records/dateRange';
import type { WorkDay } from '@/domain/records/workDay';

/** What a link asks of a planner. Records are named by their ids. */
export interface PlannerLink {
  /** The kind of the notice behind the link, one of `LinkMessageTypes`. */
  action?: string;
  date?: string;
  workDay?: string;
  schedule?: string;
}

/** What opens a planner on a day and a list. */
export interface PlannerStart extends PlannerLink {
  initialDate?: string;
  initialFilter?: string;
}

interface InvitationStart {
  /** Where the invitation was started; told to the analytics. */
  placement?: string;
}

/** The screens behind the tab bar and the drawer. */
export type TabRoutes = {
  notifications: undefined;
  planner: PlannerLink | undefined;
  chat: { chat?: string } | undefined;
  jobs: undefined;
  /** `edit` hides the drawer's button. */
  employees: { edit?: string } | undefined;
  clients: undefined;
  invoices: undefined;
  'file-folders': undefined;
  'work-day-tasks': { view?: string } | undefined;
  'time-off': { filter?: string; start?: string; end?: string; date?: string } | undefined;
  'my-hours': ({ employeeId?: null } & PlannerStart) | undefined;
  'export-timesheets': { dateKey?: DateKeys; dateRange?: DateRange; employeeId?: string } | undefined;
  'manage-pay-period': undefined;
  more: undefined;
  settings: undefined;
};

/** Every screen that can lie in the root stack. Which of them exist depends on who is signed in. */
export type StackRoutes = {
  home: undefined;
  login: undefined;
  forgot: { email?: string } | undefined;
  verification: { mode?: VerificationModes; oobCode?: string; isUsed?: boolean } | undefined;

  'manage-companies': undefined;
  'create-company': undefined;
  'join-company-pin': undefined;
  'create-company-profile': { companyPin?: string; linkId?: string } | undefined;
  'join-company': undefined;
  loading: undefined;

  welcome: undefined;
  dashboard: NavigatorScreenParams<TabRoutes> | undefined;

  'pending-invites': undefined;
  'push-settings': undefined;
  'laid-off': undefined;
  'company-details': { setting?: CompanySettingLinks } | undefined;
  'email-link': InvitationStart | undefined;
  'link-employee': InvitationStart | undefined;
  'job-workdays': { jobId?: string } | undefined;
  'job-planner': ({ jobId?: string } & PlannerStart) | undefined;
  'employee-planner': ({ employeeId?: string } & PlannerStart) | undefined;
  'time-clock-settings': undefined;
  'payroll-settings': undefined;

  'schedule-summary': { currentDate?: string; dateKey?: DateKeys; jobId?: string; userId?: string } | undefined;
  'advanced-settings': undefined;
  support: undefined;
  about: undefined;
  'customize-export': undefined;
  files: { parent?: string; title?: string } | undefined;
  'delete-account': undefined;
  'change-password': undefined;
  'change-email': undefined;
  language: undefined;
  map: { employeeId?: string; workDay?: WorkDay } | undefined;
  'work-days': { workDays?: WorkDay[] } | undefined;
  'email-verification': undefined;
  'web-fallback': { uri?: string } | undefined;
  'task-chat':
    | {
        chatId?: string;
        users?: string[];
        instructionType?: 'job' | 'schedule';
        scheduleId?: string | null;
        jobId?: string | null;
        instructionId?: string;
      }
    | undefined;
  'job-details': { jobId?: string } | undefined;
  'balance-history': { policy?: string; user?: string } | undefined;
  'create-invoice': { id?: string; client?: string } | undefined;
  'invoice-settings': undefined;
  client: { id?: string } | undefined;
  'client-settings': undefined;
  'tab-bar-settings': undefined;

  'developer-settings': undefined;
  'view-as-company': undefined;
  'database-functions': undefined;
  analytics: undefined;
  'analytics-detail': { id: string };
  'developer-email': undefined;
  'clock-in-cache': undefined;
};

export type Routes = StackRoutes & TabRoutes;
export type RouteName = keyof Routes;
export type TabRoute = keyof TabRoutes;

const tabs: Record<TabRoute, true> = {
  notifications: true,
  planner: true,
  chat: true,
  jobs: true,
  employees: true,
  clients: true,
  invoices: true,
  'file-folders': true,
  'work-day-tasks': true,
  'time-off': true,
  'my-hours': true,
  'export-timesheets': true,
  'manage-pay-period': true,
  more: true,
  settings: true,
};

export const isTabRoute = (name: string): name is TabRoute => Object.hasOwn(tabs, name);

/** Parameters are optional on every route: an address typed by hand has none. */
export type RouteArguments<Name extends RouteName> = undefined extends Routes[Name]
  ? [name: Name, params?: Routes[Name]]
  : [name: Name, params: Routes[Name]];
