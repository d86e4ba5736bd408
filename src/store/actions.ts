import type { AccountActions } from './actions/account';
import type { CompanyActions } from './actions/company';
import type { DateActions } from './actions/dates';
import type { DeviceActions } from './actions/device';
import type { InvoiceActions } from './actions/invoices';
import type { OnboardingActions } from './actions/onboarding';
import type { PushSettingsActions } from './actions/pushSettings';
import type { ScheduleActions } from './actions/schedules';
import type { ActionsOf } from './actions/types';
import type { WorkDayActions } from './actions/workDays';

/** Every change that can be dispatched. */
export type AppAction =
  | ActionsOf<AccountActions>
  | ActionsOf<CompanyActions>
  | ActionsOf<DateActions>
  | ActionsOf<DeviceActions>
  | ActionsOf<InvoiceActions>
  | ActionsOf<OnboardingActions>
  | ActionsOf<PushSettingsActions>
  | ActionsOf<ScheduleActions>
  | ActionsOf<WorkDayActions>;
