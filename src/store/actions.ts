import type { CompanyActions } from './actions/company';
import type { DateActions } from './actions/dates';
import type { DeviceActions } from './actions/device';
import type { PushSettingsActions } from './actions/pushSettings';
import type { ScheduleActions } from './actions/schedules';
import type { ActionsOf } from './actions/types';
import type { WorkDayActions } from './actions/workDays';

/** Every change that can be dispatched. */
export type AppAction =
  | ActionsOf<CompanyActions>
  | ActionsOf<DateActions>
  | ActionsOf<DeviceActions>
  | ActionsOf<PushSettingsActions>
  | ActionsOf<ScheduleActions>
  | ActionsOf<WorkDayActions>;
