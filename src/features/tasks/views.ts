export { ActiveWorkDayTaskButton } from './activeTask/ActiveWorkDayTaskButton';
export { ActiveWorkDayTaskManager, type OnWorkDayUpdate } from './activeTask/ActiveWorkDayTaskManager';
export { ManageWorkDayTaskModal } from './editors/ManageWorkDayTaskModal';
export { WorkDayTaskHistoryModal } from './history/WorkDayTaskHistoryModal';
export { TaskItemContainer, TasksRow } from './lists/TasksRow';
export { SelectTaskGroupModalContent } from './pickers/SelectTaskGroupModalContent';
export { SelectWorkDayTaskModalContent } from './pickers/SelectWorkDayTaskModalContent';
export { TotalsDataItem } from './totals/TotalsDataItem';
export { WorkDayTaskTotals } from './totals/WorkDayTaskTotals';
