import type { ComponentType } from 'react';
import { signedIn } from '@/app/signedIn';
import { lazyView } from '@/components/hosts/lazyView';
import { ChangeCompanyLoadingScreen } from '@/features/account/screens/ChangeCompanyLoadingScreen';
import { LoginScreen } from '@/features/account/screens/LoginScreen';
import type { StackRoutes } from '@/services/navigation/routes';
import { tabScreens } from './tabScreens';

export const stackScreens: Record<keyof StackRoutes, ComponentType> = {
  home: lazyView(() => import('@/features/account/screens/AuthHomeScreen'), 'AuthHomeScreen'),
  login: LoginScreen,
  forgot: lazyView(() => import('@/features/account/screens/ForgotScreen'), 'ForgotScreen'),
  verification: lazyView(() => import('@/features/account/screens/VerificationScreen'), 'VerificationScreen'),

  'manage-companies': lazyView(signedIn, 'ManageCompaniesScreen'),
  'create-company': lazyView(() => import('@/features/account/screens/CreateCompanyScreen'), 'CreateCompanyScreen'),
  'join-company-pin': lazyView(() => import('@/features/account/screens/JoinCompanyPinScreen'), 'JoinCompanyPinScreen'),
  'create-company-profile': lazyView(
    () => import('@/features/account/screens/CreateCompanyProfileScreen'),
    'CreateCompanyProfileScreen',
  ),
  'join-company': lazyView(() => import('@/features/account/screens/JoinCompanyScreen'), 'JoinCompanyScreen'),
  loading: ChangeCompanyLoadingScreen,

  welcome: lazyView(() => import('@/features/onboarding/screens/WelcomeScreen'), 'WelcomeScreen'),
  dashboard: lazyView(signedIn, 'Dashboard'),

  'pending-invites': lazyView(
    () => import('@/features/employees/screens/PendingEmailInvitesScreen'),
    'PendingEmailInvitesScreen',
  ),
  'push-settings': lazyView(() => import('@/features/notifications/screens/PushSettingsScreen'), 'PushSettingsScreen'),
  'laid-off': lazyView(() => import('@/features/employees/screens/DeletedEmployeesScreen'), 'DeletedEmployeesScreen'),
  'company-details': lazyView(
    () => import('@/features/company-settings/screens/EditCompanyScreen'),
    'EditCompanyScreen',
  ),
  'email-link': lazyView(() => import('@/features/employees/screens/EmailInviteScreen'), 'EmailInviteScreen'),
  'link-employee': lazyView(() => import('@/features/employees/screens/InviteScreen'), 'InviteScreen'),
  'job-workdays': lazyView(
    () => import('@/features/timesheets/screens/WorkDayJobListViewScreen'),
    'WorkDayJobListViewScreen',
  ),
  'job-planner': lazyView(() => import('@/features/timesheets/screens/WorkDaysJobScreen'), 'WorkDaysJobScreen'),
  'employee-planner': tabScreens['my-hours'],
  'time-clock-settings': lazyView(
    () => import('@/features/company-settings/screens/TimeClockSettingsScreen'),
    'TimeClockSettingsScreen',
  ),
  'payroll-settings': lazyView(
    () => import('@/features/company-settings/screens/PayrollSettingsScreen'),
    'PayrollSettingsScreen',
  ),

  'schedule-summary': lazyView(
    () => import('@/features/scheduling/screens/ScheduleSummaryScreen'),
    'ScheduleSummaryScreen',
  ),
  'advanced-settings': lazyView(() => import('@/app/settings/AdvancedSettingsScreen'), 'AdvancedSettingsScreen'),
  support: lazyView(() => import('@/app/settings/SupportScreen'), 'SupportScreen'),
  about: lazyView(() => import('@/app/settings/AboutScreen'), 'AboutScreen'),
  'customize-export': lazyView(
    () => import('@/features/payroll/screens/CustomizeExportScreen'),
    'CustomizeExportScreen',
  ),
  files: lazyView(() => import('@/features/jobs/screens/FilesScreen'), 'FilesScreen'),
  'delete-account': lazyView(() => import('@/features/account/screens/DeleteAccountScreen'), 'DeleteAccountScreen'),
  'change-password': lazyView(() => import('@/features/account/screens/ChangePasswordScreen'), 'ChangePasswordScreen'),
  'change-email': lazyView(() => import('@/features/account/screens/ChangeEmailScreen'), 'ChangeEmailScreen'),
  language: lazyView(() => import('@/app/settings/LanguageScreen'), 'LanguageScreen'),
  map: lazyView(() => import('@/features/timesheets/screens/MapScreen'), 'MapScreen'),
  'work-days': lazyView(() => import('@/features/timesheets/screens/WorkDayListScreen'), 'WorkDayListScreen'),
  'email-verification': lazyView(
    () => import('@/features/account/screens/EmailVerificationScreen'),
    'EmailVerificationScreen',
  ),
  'web-fallback': lazyView(() => import('@/app/settings/WebFallbackScreen'), 'WebFallbackScreen'),
  'task-chat': lazyView(() => import('@/features/chat/screens/TaskChatScreen'), 'TaskChatScreen'),
  'job-details': lazyView(() => import('@/features/jobs/screens/JobDashboardScreen'), 'JobDashboardScreen'),
  'balance-history': lazyView(
    () => import('@/features/time-off/screens/TimeOffBalanceHistoryScreen'),
    'TimeOffBalanceHistoryScreen',
  ),
  'create-invoice': lazyView(() => import('@/features/invoices/screens/CreateInvoiceScreen'), 'CreateInvoiceScreen'),
  'invoice-settings': lazyView(
    () => import('@/features/invoices/screens/InvoiceSettingsScreen'),
    'InvoiceSettingsScreen',
  ),
  client: lazyView(() => import('@/features/jobs/screens/ClientDetailScreen'), 'ClientDetailScreen'),
  'client-settings': lazyView(() => import('@/features/jobs/screens/ClientSettingsScreen'), 'ClientSettingsScreen'),
  'tab-bar-settings': lazyView(() => import('@/app/tabs/TabBarConfigScreen'), 'TabBarConfigScreen'),

  'developer-settings': lazyView(() => import('@/features/developer/screens/DeveloperScreen'), 'DeveloperScreen'),
  'view-as-company': lazyView(() => import('@/features/developer/screens/ViewAsCompanyScreen'), 'ViewAsCompanyScreen'),
  'database-functions': lazyView(
    () => import('@/features/developer/screens/DeveloperDatabaseScreen'),
    'DeveloperDatabaseScreen',
  ),
  analytics: lazyView(
    () => import('@/features/developer/screens/DeveloperAnalyticsScreen'),
    'DeveloperAnalyticsScreen',
  ),
  'analytics-detail': lazyView(
    () => import('@/features/developer/screens/DeveloperAnalyticsSingleScreen'),
    'DeveloperAnalyticsSingleScreen',
  ),
  'developer-email': lazyView(
    () => import('@/features/developer/screens/DeveloperEmailScreen'),
    'DeveloperEmailScreen',
  ),
  'clock-in-cache': lazyView(() => import('@/features/developer/screens/ClockInCacheScreen'), 'ClockInCacheScreen'),
};
