export { AppCalendar } from './datePicker/AppCalendar';
export { AppDateInput } from './datePicker/AppDateInput';
export { DateRangeSelect, DateRangeSelectModal } from './datePicker/DateRangeSelectModal';
export { DateSelect, DateSelectModal } from './datePicker/DateSelectModal';
export type { MarkedDates } from './datePicker/MonthDay';
export { AppTimeInput } from './timePicker/AppTimeInput';
export { TimePickerModal } from './timePicker/TimePickerModal';
export { TimeSelectModal } from './timePicker/TimeSelectModal';
