import type { Schedule } from '@/domain/records/schedule';

export interface ScheduleActions {
  ADD_SCHEDULE_REQUEST_SUCCESS: {
    schedule: Schedule;
    /** Absent for a new schedule. */
    oldSchedule?: Schedule | null;
    /** The days on which the saved schedule stands. */
    dates?: string[];
    /** The days on which the old version stood and the saved one no longer does. */
    removedDates?: string[];
  };
  DELETE_SCHEDULE_REQUEST_SUCCESS: { schedule: Schedule; dates: string[] };
}
