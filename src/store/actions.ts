import type { AccountActions } from './actions/account';
import type { AnalyticsActions } from './actions/analytics';
import type { ChatActions } from './actions/chat';
import type { CompanyActions } from './actions/company';
import type { DateActions } from './actions/dates';
import type { DeviceActions } from './actions/device';
import type { HolidayActions } from './actions/holidays';
import type { FollowedActions } from './actions/followed';
import type { InvoiceActions } from './actions/invoices';
import type { JobActions } from './actions/jobs';
import type { NotificationActions } from './actions/notifications';
import type { OnboardingActions } from './actions/onboarding';
import type { PeopleActions } from './actions/people';
import type { PushSettingsActions } from './actions/pushSettings';
import type { ScheduleActions } from './actions/schedules';
import type { TimeOffActions } from './actions/timeOff';
import type { ActionsOf } from './actions/types';
import type { WorkDayActions } from './actions/workDays';

/** Every change that can be dispatched. */
export type AppAction =
  | ActionsOf<AccountActions>
  | ActionsOf<AnalyticsActions>
  | ActionsOf<ChatActions>
  | ActionsOf<CompanyActions>
  | ActionsOf<DateActions>
  | ActionsOf<DeviceActions>
  | ActionsOf<FollowedActions>
  | ActionsOf<HolidayActions>
  | ActionsOf<InvoiceActions>
  | ActionsOf<JobActions>
  | ActionsOf<NotificationActions>
  | ActionsOf<OnboardingActions>
  | ActionsOf<PeopleActions>
  | ActionsOf<PushSettingsActions>
  | ActionsOf<ScheduleActions>
  | ActionsOf<TimeOffActions>
  | ActionsOf<WorkDayActions>;
