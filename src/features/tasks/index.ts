export { listenToTaskGroups } from './listeners/taskGroups';
export { listenToWorkDayTasks } from './listeners/tasks';
