export { JobPlannerDrawerContent } from './lists/JobPlannerDrawerContent';
export { WorkDaysSectionList } from './lists/WorkDaysSectionList';
export { Time } from './row/Time';
export { WorkDayBreaks } from './row/WorkDayBreaks';
export { TotalsChartSheet } from './totals/totalsSheets';
