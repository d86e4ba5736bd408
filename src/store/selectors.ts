// The one way of screens and services to the state.
export * from './selectors/company';
export * from './selectors/exportSettings';
export * from './selectors/getters';
export * from './selectors/holidays';
export * from './selectors/invoices';
export * from './selectors/jobs';
export * from './selectors/people';
export * from './selectors/props';
export * from './selectors/recordedDates';
export * from './selectors/schedules';
export * from './selectors/tasks';
export * from './selectors/timeOff';
export * from './selectors/tips';
export * from './selectors/unread';
export * from './selectors/workDayLists';
export * from './selectors/workDayRanges';
export * from './selectors/workDayTotals';
