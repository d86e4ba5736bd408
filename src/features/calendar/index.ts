export { changeDate, changeDateRangeMode, getSelectedDay, startNewDay } from './selection';
