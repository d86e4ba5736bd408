export { Time } from './row/Time';
export { WorkDayBreaks } from './row/WorkDayBreaks';
