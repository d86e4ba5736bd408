export { AppDateInput } from './datePicker/AppDateInput';
export { DateRangeSelectModal } from './datePicker/DateRangeSelectModal';
export { DateSelectModal } from './datePicker/DateSelectModal';
export type { MarkedDates } from './datePicker/MonthDay';
export { DateSwiper } from './days/DateSwiper';
export { DayPicker } from './days/DayPicker';
export { PayPeriodPicker } from './days/PayPeriodPicker';
export { PrevNextDay } from './days/PrevNext';
export { useLoadEmployeeWorkDays } from './days/useLoadEmployeeWorkDays';
export { Calendar } from './planner/Calendar';
export {
  BelowCalendar,
  CalendarContext,
  CalendarFrame,
  CalendarProvider,
  CalendarTranslateContainer,
  useRoomBelowCalendar,
} from './planner/CalendarContext';
export { AppTimeInput } from './timePicker/AppTimeInput';
export { TimeSelectModal } from './timePicker/TimeSelectModal';
