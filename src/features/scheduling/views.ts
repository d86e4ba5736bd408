export { ScheduleDetailModal } from './editor/ScheduleDetailModal';
export { ManageHolidayModal } from './holidays/ManageHolidayModal';
export { InstructionsModal } from './list/InstructionsModal';
export { ScheduleSwiper } from './list/ScheduleList';
export { ScheduleDateSection } from './sections/ScheduleDateSection';
export { ScheduleLandscapeList } from './summary/ScheduleLandscapeList';
