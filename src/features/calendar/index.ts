export { changeDate, changeDateRangeMode, getSelectedDay, leaveOldToday } from './selection';
