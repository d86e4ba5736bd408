export { changeDate, changeDateRangeMode, getSelectedDay } from './selection';
