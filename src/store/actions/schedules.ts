import type { Schedule } from '@/domain/records/schedule';
import type { Entries, Failure } from './types';

interface ScheduleChange {
  schedule: Schedule;
  /** Absent for a new schedule. */
  oldSchedule?: Schedule | null;
}

export interface ScheduleActions {
  LOAD_SCHEDULES_REQUEST: {
    date: string;
    /** The load shows as loading. */
    refresh: boolean;
    isListener: boolean;
  };
  LOAD_SCHEDULES_SUCCESS: {
    date: string;
    /** Ids of the day's schedules. */
    schedules: string[];
    scheduleCache: Entries<Schedule>;
  };
  LOAD_SCHEDULES_FAILURE: { date: string } & Failure;

  ADD_SCHEDULE_REQUEST: ScheduleChange;
  ADD_SCHEDULE_REQUEST_SUCCESS: ScheduleChange & {
    /** The days on which the saved schedule stands. */
    dates?: string[];
    /** The days on which the old version stood and the saved one no longer does. */
    removedDates?: string[];
  };
  ADD_SCHEDULE_REQUEST_FAILURE: Failure;
  DELETE_SCHEDULE_REQUEST: { schedule: Schedule };
  DELETE_SCHEDULE_REQUEST_SUCCESS: { schedule: Schedule; dates: string[] };
  DELETE_SCHEDULE_REQUEST_FAILURE: Failure;
  /** Takes one day out of a repeating schedule: `schedule` no longer has it. */
  DELETE_MASTER_SINGLE_SCHEDULE_REQUEST: ScheduleChange;
  DELETE_MASTER_SINGLE_SCHEDULE_REQUEST_SUCCESS: ScheduleChange;
  DELETE_MASTER_SINGLE_SCHEDULE_REQUEST_FAILURE: Failure;

  EDIT_SCHEDULE_INSTRUCTION_REQUEST: {
    date: string;
    schedule: Schedule;
    /** Id of the instruction. */
    note: string;
  };
  /** The schedule as written. */
  EDIT_SCHEDULE_INSTRUCTION_SUCCESS: { schedule: Schedule };
  EDIT_SCHEDULE_INSTRUCTION_FAILURE: Failure;
}
