/*
 * Builds the state of one member and compares the routes of the bar and the drawer, joined with
 * spaces, so that order counts as well. The table runs through admins and employees, phone and
 * web, company versions and stored choices. The last test follows the full list of screens when a
 * right is taken away.
 */
import type { Company } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';
import type { RootState } from '@/store/rootReducer';
import { initial, seenBy } from '@/store/selectors/seenBy';
import { createTabSelectors, selectTabs } from './selectors';

/**
 * Both kinds are made here, so the results do not depend on the platform the tests run on.
 */
const [phone, web] = [createTabSelectors(false), createTabSelectors(true)];

/**
 * What a case changes. Left empty, it stands for an employee in a company of version 4.
 */
interface Member {
  admin?: boolean;
  company?: Partial<Company>;
  access?: Employee['access'];
  tabBar?: Partial<RootState['tabBar']>;
}

/**
 * The company's fields are spread after the version, so an explicit `version: undefined` removes
 * the '4'. `access` goes on the record of 'ben', the one employee in the data.
 */
const stateOf = ({ admin = false, company, access, tabBar }: Member): RootState =>
  seenBy(
    admin ? 'olga' : 'ben',
    { version: '4', ...company },
    {
      employees: { ...initial.employees, data: { ben: { id: 'ben', name: 'Ben', access } } },
      tabBar: { ...initial.tabBar, ...tabBar },
    },
  );

/**
 * Lies below version 4, so the fixed tabs apply until the member has changed the bar.
 */
const old = { version: '3' };
const edit = { clients: 'edit', invoices: 'edit' } as const;
/**
 * Ends before 'manage-pay-period', which hangs on the right to wages; the cases add the rest
 * themselves.
 */
const adminDrawer = 'notifications clients invoices file-folders work-day-tasks time-off export-timesheets';
const employeeDrawer = 'notifications file-folders time-off export-timesheets settings';

// Where members arrange their bar, the phone's drawer holds notifications and settings alone; in
// the other cases it holds what the bar leaves out. Version '10' is there because as text it would
// sort before '4'.
it.each<[string, typeof phone, Member, bar: string, drawer: string]>([
  ['admin, phone', phone, { admin: true }, 'planner chat jobs employees more', 'notifications settings'],
  ['employee, phone', phone, {}, 'my-hours chat jobs more', 'notifications settings'],
  [
    'admin, phone, old company',
    phone,
    { admin: true, company: old },
    'planner my-hours chat jobs employees',
    `${adminDrawer} manage-pay-period settings`,
  ],
  [
    'employee, phone, company without version',
    phone,
    { company: { version: undefined } },
    'my-hours chat jobs',
    employeeDrawer,
  ],
  [
    'admin, web, without wages',
    web,
    { admin: true, company: { employeeAccess: { wages: false } } },
    'planner chat jobs employees',
    'notifications clients invoices file-folders work-day-tasks time-off my-hours export-timesheets settings',
  ],
  [
    'employee, web, may edit clients by default and invoices not by the own record',
    web,
    { company: { ...old, employeeAccess: edit }, access: { invoices: 'none' } },
    'my-hours chat jobs',
    'notifications clients file-folders time-off export-timesheets settings',
  ],
  [
    'later versions compare by number',
    phone,
    { company: { version: '10' } },
    'my-hours chat jobs more',
    'notifications settings',
  ],
  [
    'own choice in an old company; a tab without the right and an unknown one are left out',
    phone,
    { company: old, tabBar: { employeeTabs: ['clients', 'gone', 'time-off', 'more'], employeeTabsChanged: true } },
    'time-off more',
    'notifications settings',
  ],
  [
    'the choice of an admin leaves employees alone',
    phone,
    { company: old, tabBar: { adminTabs: ['more'], adminTabsChanged: true } },
    'my-hours chat jobs',
    employeeDrawer,
  ],
  [
    'only "more" chosen, web',
    web,
    { tabBar: { employeeTabs: ['more'], employeeTabsChanged: true } },
    '',
    `notifications chat jobs file-folders time-off my-hours export-timesheets settings`,
  ],
])('tabs of %s', (_, { selectTabBarTabs, selectDrawerTabs }, member, bar, drawer) => {
  const state = stateOf(member);
  expect(
    selectTabBarTabs(state)
      .map(({ route }) => route)
      .join(' '),
  ).toBe(bar);
  expect(
    selectDrawerTabs(state)
      .map(({ route }) => route)
      .join(' '),
  ).toBe(drawer);
});

it('registers the bar first, then the rest once, and drops a screen whose right was withdrawn', () => {
  const tabBar = { employeeTabs: ['clients', 'chat', 'more'], employeeTabsChanged: true };
  // The order of the catalogue without 'clients' and 'chat', which the bar has already placed.
  const rest = 'notifications jobs file-folders time-off my-hours export-timesheets settings';
  const before = stateOf({ tabBar, access: edit });
  const after = stateOf({ tabBar, access: { clients: 'none' } });
  // The right to invoices adds that screen, and in the catalogue it follows 'jobs' once the
  // admins' tab and 'clients' are gone.
  expect(phone.selectAllTabs(before).join(' ')).toBe(`clients chat more ${rest.replace('jobs', 'jobs invoices')}`);
  expect(phone.selectAllTabs(after).join(' ')).toBe(`chat more ${rest}`);
  // The stored choice keeps the route, so the tab returns to its place when the right does.
  expect(selectTabs(after)).toContain('clients');
});
