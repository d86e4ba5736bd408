export { changeDate, changeDateRangeMode, followTo, getSelectedDay, isDayDoubtful, startNewDay } from './selection';
