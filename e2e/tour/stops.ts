import type { Page } from 'playwright-core';
import { VerificationModes } from '@/domain/constants';
import type { Lookup } from '@/i18n';
import type { RouteName, Routes } from '@/services/navigation/routes';
import { press } from '../demo';
import { mailedResetCode, storeWelcome, type Role } from './company';

export interface Visit {
  page: Page;
  url: string;
  /** The id of whoever is signed in. */
  userId: string;
  t: Lookup;
}

type AddressParams<Name extends RouteName> = { [Key in keyof NonNullable<Routes[Name]>]?: string };

export interface Stop<Params = Record<string, string | undefined>> {
  /** The three members of the company, unless others are named. */
  roles?: Role[];
  /** Where it starts, unless that is the route's name. */
  path?: string;
  params?: (visit: Visit) => Params | Promise<Params>;
  before?: (visit: Visit) => Promise<void>;
  /** The presses that lead on from the address. */
  lead?: (visit: Visit) => Promise<void>;
  after?: (visit: Visit) => Promise<void>;
  /** Why no browser can be shown it. */
  skip?: string;
}

const signedOut = { roles: ['visitor'] } satisfies Stop;
const developers = { roles: ['developer'] } satisfies Stop;
const phonesOnly = { skip: 'only the phone app leads there' };
const ofJob = { params: () => ({ jobId: 'demo-wharf' }) };

/** How each route is reached in the demo company. A new route does not compile without its line. */
export const stops: { [Name in RouteName]: Stop<AddressParams<Name>> } = {
  home: phonesOnly,
  login: signedOut,
  forgot: { ...signedOut, params: () => ({ email: 'ben@northside.test' }) },
  verification: {
    ...signedOut,
    params: async ({ url }) => ({ mode: VerificationModes.RESET_PASSWORD, oobCode: await mailedResetCode(url) }),
  },

  'manage-companies': {},
  'create-company': {},
  'join-company-pin': {},
  'create-company-profile': { params: () => ({ companyPin: 'demo-olivia' }) },
  'join-company': {},
  loading: { skip: 'it passes by itself, in every sign-in' },
  welcome: {
    roles: ['owner'],
    path: '',
    before: ({ page }) => storeWelcome(page, true),
    after: ({ page }) => storeWelcome(page, false),
  },
  dashboard: { skip: 'it is the frame around every tab' },

  notifications: {},
  planner: {},
  chat: {},
  jobs: {},
  employees: {},
  clients: {},
  invoices: {},
  'file-folders': {},
  'work-day-tasks': {},
  'time-off': {},
  'my-hours': {},
  'export-timesheets': {},
  'manage-pay-period': {},
  more: {},
  settings: {},

  'pending-invites': {},
  'push-settings': {},
  'laid-off': {},
  'company-details': { path: 'company-settings' },
  'email-link': {},
  'link-employee': {},
  'job-workdays': ofJob,
  'job-planner': ofJob,
  'employee-planner': { params: () => ({ employeeId: 'demo-aisha' }) },
  'time-clock-settings': {},
  'payroll-settings': {},

  'schedule-summary': {},
  'advanced-settings': phonesOnly,
  support: {},
  about: {},
  'customize-export': {},
  files: { params: () => ({ parent: 'demo-wharf', title: 'Wharf Street 18' }) },
  'delete-account': {},
  'change-password': {},
  'change-email': {},
  language: {},
  map: phonesOnly,
  'work-days': {
    path: 'manage-pay-period',
    // A wide window lists the running timers on the page itself, and none may be running.
    async lead({ page, t }) {
      const timers = page.getByRole('button', { name: t('work_day:active_timer_error_title_plural'), exact: true });
      if (await timers.isVisible()) await timers.click();
    },
  },
  'email-verification': {},
  'web-fallback': { params: () => ({ uri: 'https://example.com/safety' }) },
  'task-chat': {
    params: () => ({
      chatId: 'demo-wharf-2',
      instructionType: 'job',
      jobId: 'demo-wharf',
      instructionId: 'demo-wharf-2',
    }),
  },
  'job-details': ofJob,
  'balance-history': { params: ({ userId }) => ({ policy: 'demo-vacation', user: userId }) },
  'create-invoice': { params: () => ({ id: 'demo-school-invoice', client: 'demo-school' }) },
  'invoice-settings': {},
  client: { params: () => ({ id: 'demo-harbour' }) },
  'client-settings': {},
  'tab-bar-settings': {},

  'developer-settings': developers,
  'view-as-company': developers,
  'database-functions': developers,
  analytics: developers,
  'analytics-detail': {
    ...developers,
    path: 'analytics',
    async lead({ page }) {
      await press(page, /^Northside Roofing/);
      await page.getByRole('menuitem', { name: 'See details' }).click();
    },
  },
  'developer-email': developers,
  'clock-in-cache': { ...developers, path: 'developer-settings', lead: ({ page }) => press(page, 'Clock in cache') },
};
