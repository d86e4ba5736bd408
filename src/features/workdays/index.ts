export { getRecordedDates } from './listeners/recordedDates';
export { followRunningWorkDays } from './listeners/runningWorkDays';
export { listenToUnsentWorkDays } from './listeners/unsent';
export { loadWorkDayJobHistory, loadWorkDays, loadWorkDaysEmployee, loadWorkDaysJob } from './listeners/workDays';
export { listenToWorkDaysRange } from './listeners/workDaysRange';
export { getWorkDayTotals } from './listeners/workDayTotals';
export { defineClockInTask, getClockInCache } from './offline/clockInCache';
export type { ClockInCacheEntry, ClockInEntries } from './offline/entries';
export { changeWorkDayTask, endWorkDayTask } from './operations/activeTask';
export {
  editWorkDayTimer,
  startStopLunch,
  stopWorkDayTimer,
  submitWorkDayTimer,
  updateWorkDay,
} from './operations/clock';
export { exportPayPeriod } from './operations/exportPayPeriod';
export {
  fetchEmployeeWorkDays,
  fetchJobWorkDays,
  fetchWorkDays,
  fetchWorkDaysFiltered,
  getLastWorkDayJob,
} from './operations/fetchWorkDays';
export { payWorkDays } from './operations/payWorkDays';
export { getWorkDay } from './operations/readWorkDays';
export { addWorkDay, deleteWorkDay, editWorkDay } from './operations/workDays';
