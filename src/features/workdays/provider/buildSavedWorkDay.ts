import { clockText, parseTime } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { atPlace } from '@/domain/workDays/clockTime';
import { formatWorkDay, type WorkDayInput } from '@/domain/workDays/formatWorkDay';
import { getDeviceInfo } from '@/services/device/deviceInfo';
import type { RootState } from '@/store/rootReducer';
import { isGpsTimesheetsEnabled } from '@/store/selectors/company';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { getEarliestStart } from './earliestStart';

export type ClockEventName = 'startingTimer' | 'endingTimer' | 'startingLunch' | 'endingLunch';

interface Save extends Omit<WorkDayInput, 'submittedBy'> {
  /** None for an entry or an edit. */
  event?: ClockEventName;
  /** When the button was pressed. */
  time?: number;
}

/** The record that is stored of what the editor holds. */
export function buildSavedWorkDay(state: RootState, workDay: WorkDay, save: Save): WorkDay {
  const { event, time = Date.now(), ...input } = save;
  const company = getCompany(state);
  const submittedBy = getActiveUser(state).id ?? '';
  const isOwn = input.employeeId === submittedBy || event === 'startingTimer';
  const { startTime } = workDay;
  const start = parseTime(startTime);
  // An entered one of late in the evening may have been rounded up to midnight, and is not early.
  const isLate = !event && company.quarterHourRounding && start && clockText(start) === '00:00:00';
  const minimumStartTime = isLate
    ? null
    : getEarliestStart(state, { ...workDay, employeeID: input.employeeId }, startTime);
  const entry = { employeeId: submittedBy, timestamp: time, deviceInfo: getDeviceInfo() };
  return formatWorkDay(
    {
      ...workDay,
      company: company.pin,
      offline: event !== undefined && !state.network.connected,
      editHistory: [...(workDay.editHistory ?? []), entry],
    },
    { ...input, submittedBy },
    { ...company, minimumStartTime, locationEnabled: isGpsTimesheetsEnabled(state) },
    { ...(event && { [event]: true }), testingCurrentTime: isOwn ? time : atPlace(time, workDay) },
  );
}
