export { ActiveWorkDayTaskButton } from './activeTask/ActiveWorkDayTaskButton';
export { ActiveWorkDayTaskManager } from './activeTask/ActiveWorkDayTaskManager';
export { WorkDayTaskHistoryModal } from './history/WorkDayTaskHistoryModal';
export { TasksRow } from './lists/TasksRow';
export { SelectTaskGroupModalContent } from './pickers/SelectTaskGroupModalContent';
export { SelectWorkDayTaskModalContent } from './pickers/SelectWorkDayTaskModalContent';
export { TotalsDataItem } from './totals/TotalsDataItem';
export { WorkDayTaskTotals } from './totals/WorkDayTaskTotals';
