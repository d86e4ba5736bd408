import { deleteDoc, doc, setDoc, updateDoc } from 'firebase/firestore';
import { withoutUndefined } from '@/domain/utils/mergeChanges';
import type { TaskGroup, WorkDayTask } from '@/domain/records/task';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { taskGroupsOf, tasksOf } from '../references';

// Listeners bring the changes into the store. An editor keeps a new record's id until it closes, so that a second try makes
// no second record.

export async function addWorkDayTask(pin: string, { id, ...fields }: WorkDayTask): Promise<void> {
  await withTimeLimit(setDoc(doc(tasksOf(pin), id), withoutUndefined(fields)));
}

/** History and reports still find it. */
export function deleteWorkDayTask(taskId: string): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) throw new Error('missing-company-pin');
    await withTimeLimit(updateDoc(doc(tasksOf(pin), taskId), { deleted: true }));
  };
}

export async function addTaskGroup(pin: string, group: TaskGroup): Promise<void> {
  await withTimeLimit(setDoc(doc(taskGroupsOf(pin), group.id), withoutUndefined(group)));
}

export function deleteTaskGroup(groupId: string): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) throw new Error('missing-company-pin');
    await withTimeLimit(deleteDoc(doc(taskGroupsOf(pin), groupId)));
  };
}
