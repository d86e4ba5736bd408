import { collection, type CollectionReference } from 'firebase/firestore';
import type { TaskGroup, WorkDayTask } from '@/domain/records/task';
import { firestore } from '@/services/firebase/firestore';

/** The id of a task is the name of its document only. */
export type StoredTask = Omit<WorkDayTask, 'id'>;

export const tasksOf = (pin: string) =>
  collection(firestore(), `CompanyWorkDayTasks/${pin}/WorkDayTasks`) as CollectionReference<StoredTask, StoredTask>;

export const taskGroupsOf = (pin: string) =>
  collection(firestore(), `CompanyTaskGroups/${pin}/TaskGroups`) as CollectionReference<TaskGroup, TaskGroup>;
