export { Time } from './row/Time';
export { WorkDayBreaks } from './row/WorkDayBreaks';
export { JobPlannerDrawerContent } from './lists/JobPlannerDrawerContent';
export { TotalsChartSheet } from './totals/totalsSheets';
