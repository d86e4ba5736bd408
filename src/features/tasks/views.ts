export { ManageWorkDayTaskModal } from './editors/ManageWorkDayTaskModal';
export { TaskItemContainer, TasksRow } from './lists/TasksRow';
export { SelectWorkDayTaskModalContent } from './pickers/SelectWorkDayTaskModalContent';
