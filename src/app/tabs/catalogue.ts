/*
 * Keeps the catalogue of tabs, each with its icon, title and access rule, and answers which of
 * them a member may see. The rights travel as one tuple that is spread into the rule of each
 * entry, so callers need not know what a rule looks at. A list made from routes keeps the order of
 * those routes, while the list of what is left over keeps the order of the catalogue.
 */
import { SvgIds, type SvgId } from '@/components/icons/ids';
import { hasAccess } from '@/domain/company/access';
import type { AccessSettings } from '@/domain/records/company';
import type { TextKey } from '@/i18n';
import type { TabRoute } from '@/services/navigation/routes';

/** Who asks: an admin or not, what the member's own record allows, and the company's defaults. */
export type TabRights = [
  isAdmin: boolean,
  access: AccessSettings | null | undefined,
  employeeAccess: AccessSettings | null | undefined,
];

export interface TabConfig {
  route: TabRoute;
  icon: SvgId;
  /** Identifies the entry in lists. */
  key: string;
  title: TextKey;
  /**
   * A rule may ignore the rights it has no use for.
   */
  hasAccess: (...rights: TabRights) => boolean;
}

const everyone = () => true;
/**
 * Looks at the first right alone, so neither the member's record nor the company's defaults can
 * open these tabs.
 */
const admins = (isAdmin: boolean) => isAdmin;
/**
 * Takes the kind now and the rights later: allowed('wages') gives a rule that calls hasAccess with
 * the three rights and then 'wages'.
 */
const allowed =
  (kind: keyof AccessSettings) =>
  (...rights: TabRights) =>
    hasAccess(...rights, kind);

/**
 * A constant of its own because getMoreListConfig leaves it out by identity. With a copy of this
 * object in the catalogue, that list would show it.
 */
export const moreTab: TabConfig = {
  route: 'more',
  icon: SvgIds.menu,
  key: 'more',
  title: 'common:more',
  hasAccess: everyone,
};

/**
 * The order here is the order of the drawer. Each route may stand here once, since getTabList
 * takes the first match.
 */
const catalogue: TabConfig[] = [
  {
    route: 'notifications',
    icon: SvgIds.notifications,
    key: 'notifications',
    title: 'common:notifications',
    hasAccess: everyone,
  },
  { route: 'planner', icon: SvgIds.calendar, key: 'timesheet-tab', title: 'tabs:planner', hasAccess: admins },
  { route: 'chat', icon: SvgIds.chat, key: 'contact-tab', title: 'tabs:chat', hasAccess: everyone },
  { route: 'jobs', icon: SvgIds.job, key: 'jobs-tab', title: 'tabs:jobs', hasAccess: everyone },
  { route: 'employees', icon: SvgIds.employee, key: 'employees-tab', title: 'tabs:employees', hasAccess: admins },
  { route: 'clients', icon: SvgIds.teamChat, key: 'clients', title: 'common:clients', hasAccess: allowed('clients') },
  {
    route: 'invoices',
    icon: SvgIds.invoice,
    key: 'invoices',
    title: 'common:invoices',
    hasAccess: allowed('invoices'),
  },
  { route: 'file-folders', icon: SvgIds.simpleFolder, key: 'files', title: 'common:files', hasAccess: everyone },
  {
    route: 'work-day-tasks',
    icon: SvgIds.task,
    key: 'work-day-tasks',
    title: 'common:work_day_tasks',
    hasAccess: admins,
  },
  { route: 'time-off', icon: SvgIds.timeOff, key: 'time-off', title: 'common:time_off', hasAccess: everyone },
  { route: 'my-hours', icon: SvgIds.stopclock, key: 'my-hours-tab', title: 'tabs:my_hours', hasAccess: everyone },
  {
    route: 'export-timesheets',
    icon: SvgIds.export,
    key: 'export-timesheets',
    title: 'common:export_timesheets',
    hasAccess: everyone,
  },
  {
    route: 'manage-pay-period',
    icon: SvgIds.accountant,
    key: 'manage-pay-period',
    title: 'drawer:manage_pay_period',
    hasAccess: allowed('wages'),
  },
  moreTab,
  { route: 'settings', icon: SvgIds.settings, key: 'settings', title: 'Screen_Title:setting', hasAccess: everyone },
];

/**
 * Holds 'more' too, and routes the member may not see; selectAllTabs filters them by the rights.
 */
export const allTabs: readonly TabRoute[] = catalogue.map(({ route }) => route);

/** The tabs of the given routes, in their order, that the member may see. Stored lists may hold unknown names. */
export const getTabList = (routes: readonly string[], ...rights: TabRights): TabConfig[] =>
  routes
    .map((route) => catalogue.find((tab) => tab.route === route))
    .filter((tab) => tab !== undefined)
    .filter((tab) => tab.hasAccess(...rights));

/** What the member may see besides the given routes. */
export const getMoreListConfig = (routes: readonly string[], ...rights: TabRights): TabConfig[] =>
  catalogue.filter((tab) => tab !== moreTab && !routes.includes(tab.route) && tab.hasAccess(...rights));

/**
 * Repeated routes stay repeated, so selectAllTabs puts the result through a Set.
 */
export const filterTabRoutes = (routes: readonly string[], ...rights: TabRights): TabRoute[] =>
  getTabList(routes, ...rights).map(({ route }) => route);
