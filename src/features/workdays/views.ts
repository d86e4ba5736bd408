export { hasLiveMaps, useMapPadding } from './location/liveMaps';
export { StaticMap } from './location/StaticMap';
export { withWorkDayOptions } from './options/withWorkDayOptions';
export type { WorkDayOptionsOpeners, WorkDayOptionsProps } from './options/workDayOptionsProps';
export { WorkDayModal } from './editor/WorkDayModal';
