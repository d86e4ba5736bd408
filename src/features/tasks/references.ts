import type { TaskGroup, WorkDayTask } from '@/domain/records/task';
import { collectionOf } from '@/services/firebase/firestore';

/** The id of a task is the name of its document only. */
type StoredTask = Omit<WorkDayTask, 'id'>;

export const tasksOf = (pin: string) => collectionOf<StoredTask>(`CompanyWorkDayTasks/${pin}/WorkDayTasks`);

export const taskGroupsOf = (pin: string) => collectionOf<TaskGroup>(`CompanyTaskGroups/${pin}/TaskGroups`);
