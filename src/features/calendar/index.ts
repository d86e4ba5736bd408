export {
  buildDatesFromRange,
  type CalendarDay,
  constructDateRanges,
  findDateRange,
  numberOfVisualDates,
} from './ranges';
export { changeDate, changeDateRangeMode, getSelectedDay } from './selection';
