export { StaticMap } from './location/StaticMap';
export { WorkDayNotesModal } from './notes/WorkDayNotesModal';
export { withWorkDayOptions } from './options/withWorkDayOptions';
export type { WorkDayOptionsOpeners, WorkDayOptionsProps } from './options/workDayOptionsProps';
export { WorkDayModal } from './editor/WorkDayModal';
