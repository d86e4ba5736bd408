export { listenToTaskGroups } from './listeners/taskGroups';
export { listenToWorkDayTasks } from './listeners/tasks';
export { changeWorkDayTask, endWorkDayTask } from './operations/activeTask';
export { addTaskGroup, addWorkDayTask, deleteTaskGroup, deleteWorkDayTask } from './operations/tasks';
