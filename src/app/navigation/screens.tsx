import { type ComponentType, lazy } from 'react';
import { lazyLoadModule } from '@/domain/modules';
import type { StackRoutes, TabRoute } from '@/services/navigation/routes';

type Screen = ComponentType;

/** Each screen is fetched when it is opened first. */
const load = (loader: () => Promise<Screen>): Screen => lazy(async () => ({ default: await lazyLoadModule(loader) }));

const UnbuiltScreen = load(() => import('./UnbuiltScreen').then((screen) => screen.UnbuiltScreen));

export const tabScreens: Record<TabRoute, Screen> = {
  notifications: UnbuiltScreen,
  planner: UnbuiltScreen,
  chat: UnbuiltScreen,
  jobs: UnbuiltScreen,
  employees: UnbuiltScreen,
  clients: UnbuiltScreen,
  invoices: UnbuiltScreen,
  'file-folders': UnbuiltScreen,
  'work-day-tasks': UnbuiltScreen,
  'time-off': UnbuiltScreen,
  'my-hours': UnbuiltScreen,
  'export-timesheets': UnbuiltScreen,
  'manage-pay-period': UnbuiltScreen,
  more: load(() => import('@/app/settings/MoreScreen').then(({ MoreScreen }) => MoreScreen)),
  settings: load(() => import('@/app/settings/SettingsScreen').then(({ SettingsScreen }) => SettingsScreen)),
};

export const stackScreens: Record<keyof StackRoutes, Screen> = {
  home: load(() => import('@/features/account/screens/AuthHomeScreen').then(({ AuthHomeScreen }) => AuthHomeScreen)),
  login: load(() => import('@/features/account/screens/LoginScreen').then(({ LoginScreen }) => LoginScreen)),
  forgot: load(() => import('@/features/account/screens/ForgotScreen').then(({ ForgotScreen }) => ForgotScreen)),
  verification: load(() =>
    import('@/features/account/screens/VerificationScreen').then(({ VerificationScreen }) => VerificationScreen),
  ),

  'manage-companies': load(() =>
    import('@/features/account/screens/ManageCompaniesScreen').then(
      ({ ManageCompaniesScreen }) => ManageCompaniesScreen,
    ),
  ),
  'create-company': load(() =>
    import('@/features/account/screens/CreateCompanyScreen').then(({ CreateCompanyScreen }) => CreateCompanyScreen),
  ),
  'join-company-pin': load(() =>
    import('@/features/account/screens/JoinCompanyPinScreen').then(({ JoinCompanyPinScreen }) => JoinCompanyPinScreen),
  ),
  'create-company-profile': load(() =>
    import('@/features/account/screens/CreateCompanyProfileScreen').then(
      ({ CreateCompanyProfileScreen }) => CreateCompanyProfileScreen,
    ),
  ),
  'join-company': load(() =>
    import('@/features/account/screens/JoinCompanyScreen').then(({ JoinCompanyScreen }) => JoinCompanyScreen),
  ),
  loading: load(() =>
    import('@/features/account/screens/ChangeCompanyLoadingScreen').then(
      ({ ChangeCompanyLoadingScreen }) => ChangeCompanyLoadingScreen,
    ),
  ),

  welcome: UnbuiltScreen,
  dashboard: load(() => import('./Dashboard').then(({ Dashboard }) => Dashboard)),

  'pending-invites': UnbuiltScreen,
  'push-settings': UnbuiltScreen,
  'laid-off': UnbuiltScreen,
  'company-details': UnbuiltScreen,
  'email-link': UnbuiltScreen,
  'link-employee': UnbuiltScreen,
  'job-workdays': UnbuiltScreen,
  'job-planner': UnbuiltScreen,
  'employee-planner': UnbuiltScreen,
  'time-clock-settings': UnbuiltScreen,
  'payroll-settings': UnbuiltScreen,

  'schedule-summary': UnbuiltScreen,
  'advanced-settings': load(() =>
    import('@/app/settings/AdvancedSettingsScreen').then(({ AdvancedSettingsScreen }) => AdvancedSettingsScreen),
  ),
  support: load(() => import('@/app/settings/SupportScreen').then(({ SupportScreen }) => SupportScreen)),
  about: load(() => import('@/app/settings/AboutScreen').then(({ AboutScreen }) => AboutScreen)),
  'customize-export': UnbuiltScreen,
  files: UnbuiltScreen,
  'delete-account': load(() =>
    import('@/features/account/screens/DeleteAccountScreen').then(({ DeleteAccountScreen }) => DeleteAccountScreen),
  ),
  'change-password': load(() =>
    import('@/features/account/screens/ChangePasswordScreen').then(({ ChangePasswordScreen }) => ChangePasswordScreen),
  ),
  'change-email': load(() =>
    import('@/features/account/screens/ChangeEmailScreen').then(({ ChangeEmailScreen }) => ChangeEmailScreen),
  ),
  language: load(() => import('@/app/settings/LanguageScreen').then(({ LanguageScreen }) => LanguageScreen)),
  map: UnbuiltScreen,
  'work-days': UnbuiltScreen,
  'email-verification': load(() =>
    import('@/features/account/screens/EmailVerificationScreen').then(
      ({ EmailVerificationScreen }) => EmailVerificationScreen,
    ),
  ),
  'web-fallback': load(() =>
    import('@/app/settings/WebFallbackScreen').then(({ WebFallbackScreen }) => WebFallbackScreen),
  ),
  'task-chat': UnbuiltScreen,
  'job-details': UnbuiltScreen,
  'balance-history': UnbuiltScreen,
  'create-invoice': UnbuiltScreen,
  'invoice-settings': UnbuiltScreen,
  client: UnbuiltScreen,
  'client-settings': UnbuiltScreen,
  'tab-bar-settings': load(() =>
    import('@/app/tabs/TabBarConfigScreen').then(({ TabBarConfigScreen }) => TabBarConfigScreen),
  ),

  'developer-settings': UnbuiltScreen,
  'view-as-company': UnbuiltScreen,
  'database-functions': UnbuiltScreen,
  analytics: UnbuiltScreen,
  'analytics-detail': UnbuiltScreen,
  'developer-email': UnbuiltScreen,
  'clock-in-cache': UnbuiltScreen,
};
