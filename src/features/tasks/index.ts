export { listenToTaskGroups } from './listeners/taskGroups';
export { listenToWorkDayTasks } from './listeners/tasks';
export { addTaskGroup, addWorkDayTask, deleteTaskGroup, deleteWorkDayTask } from './operations/tasks';
