import type { ComponentType } from 'react';
import { signedIn } from '@/app/signedIn';
import { lazyView } from '@/components/hosts/lazyView';
import type { TabRoute } from '@/services/navigation/routes';

export const tabScreens: Record<TabRoute, ComponentType> = {
  notifications: lazyView(() => import('@/features/notifications/screens/NotificationsScreen'), 'NotificationsScreen'),
  planner: lazyView(signedIn, 'TimeSheetScreen'),
  chat: lazyView(() => import('@/features/chat/screens/ChatScreen'), 'ChatScreen'),
  jobs: lazyView(() => import('@/features/jobs/screens/JobsScreen'), 'JobsScreen'),
  employees: lazyView(() => import('@/features/employees/screens/EmployeesScreen'), 'EmployeesScreen'),
  clients: lazyView(() => import('@/features/jobs/screens/ClientsScreen'), 'ClientsScreen'),
  invoices: lazyView(() => import('@/features/invoices/screens/InvoicesScreen'), 'InvoicesScreen'),
  'file-folders': lazyView(() => import('@/features/jobs/screens/JobFileFoldersScreen'), 'JobFileFoldersScreen'),
  'work-day-tasks': lazyView(() => import('@/features/tasks/screens/WorkDayTasksScreen'), 'WorkDayTasksScreen'),
  'time-off': lazyView(() => import('@/features/time-off/screens/TimeOffScreen'), 'TimeOffScreen'),
  'my-hours': lazyView(signedIn, 'WorkDaysScreen'),
  'export-timesheets': lazyView(() => import('@/features/payroll/screens/ExportScreen'), 'ExportScreen'),
  'manage-pay-period': lazyView(() => import('@/features/payroll/screens/PayDayScreen'), 'PayDayScreen'),
  more: lazyView(() => import('@/app/settings/MoreScreen'), 'MoreScreen'),
  settings: lazyView(() => import('@/app/settings/SettingsScreen'), 'SettingsScreen'),
};
