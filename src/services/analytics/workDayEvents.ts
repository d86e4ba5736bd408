import { MINUTE_MS } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import {
  workDayBreakStartTime,
  workDayEndTime,
  workDayLength,
  workDayStartTime,
  workDayTimeBeforeBreak,
} from '@/domain/workDays/eventTexts';
import { getWorkDayNotes } from '@/domain/workDays/notes';
import { AmplitudeEvents, trackAmplitude } from './amplitude';
import { logFirebaseEvent } from './firebaseAnalytics';

// Every event is sent on its own, so that a slow service does not hold up the other.

export function logAddWorkDay(workDay: WorkDay, isOwnersOwn: boolean): void {
  void logFirebaseEvent(isOwnersOwn ? 'owner_add_work_day' : 'add_work_day', {
    length: workDayLength(workDay),
    break_length: workDay.lunchTime,
    start_time: workDayStartTime(workDay),
    end_time: workDayEndTime(workDay),
    startLocation: workDay.startLocation,
    endLocation: workDay.endLocation,
  });
  void trackAmplitude(AmplitudeEvents.add_timesheet);
}

export function logClockIn(workDay: WorkDay): void {
  void logFirebaseEvent('clock_in', {
    clock_in_time: workDayStartTime(workDay),
    start_location: workDay.startLocation,
  });
  void trackAmplitude(AmplitudeEvents.clock_in, {
    notes_added: getWorkDayNotes(workDay.notes).length,
    task_added: Boolean(workDay.activeTask),
  });
}

export function logClockOut(workDay: WorkDay): void {
  void logFirebaseEvent('clock_out', {
    length: workDayLength(workDay),
    clock_out_time: workDayEndTime(workDay),
    end_location: workDay.endLocation,
  });
  void trackAmplitude(AmplitudeEvents.clock_out, {
    minutes_worked: workDay.duration / MINUTE_MS,
    minutes_break: Number(workDay.lunchTime) || 0,
  });
}

export function logStartBreak(workDay: WorkDay): void {
  void logFirebaseEvent('start_break', {
    time_before_break: workDayTimeBeforeBreak(workDay),
    break_start: workDayBreakStartTime(workDay),
  });
}

export function logEndBreak(workDay: WorkDay): void {
  void logFirebaseEvent('end_break', { break_length: workDay.lunchTime });
}
