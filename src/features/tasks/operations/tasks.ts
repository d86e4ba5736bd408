import { deleteDoc, doc, getDoc, updateDoc } from 'firebase/firestore';
import type { TaskGroup, WorkDayTask } from '@/domain/records/task';
import { mergeIds, mergeLists } from '@/domain/utils/mergeChanges';
import { saveDocument } from '@/services/server/saveDocument';
import { saveOnline } from '@/services/server/saveOnline';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { taskGroupsOf, tasksOf } from '../references';

// Listeners bring the changes into the store. An editor keeps a new record's id until it closes, so that a second try makes
// no second record. `opened` is the record as its editor began with it, null for a new one.

export async function addWorkDayTask(pin: string, task: WorkDayTask, opened: WorkDayTask | null): Promise<void> {
  const reference = doc(tasksOf(pin), task.id);
  if (!opened) return saveDocument(reference, withoutId(task), null);
  // The change would be stored, and nobody would see it.
  if ((await saveOnline(() => getDoc(reference))).get('deleted')) throw new Error('task-deleted');
  await saveDocument(reference, withoutId(task), withoutId(opened));
}

/** History and reports still find it. */
export function deleteWorkDayTask(taskId: string): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) throw new Error('missing-company-pin');
    await saveOnline(() => updateDoc(doc(tasksOf(pin), taskId), { deleted: true }));
  };
}

export async function addTaskGroup(pin: string, group: TaskGroup, opened: TaskGroup | null): Promise<void> {
  const reference = doc(taskGroupsOf(pin), group.id);
  if (!opened) return saveDocument(reference, group, null);
  // Others may have worked on its lists meanwhile.
  const stored: Partial<TaskGroup> | undefined = (await saveOnline(() => getDoc(reference))).data();
  const { tasks, instructions = [] } = stored ?? {};
  const merged = {
    tasks: mergeIds(tasks, opened.tasks, group.tasks),
    instructions: mergeLists(instructions, opened.instructions ?? [], group.instructions, 'id'),
  };
  await saveDocument(reference, { ...group, ...merged }, { ...opened, tasks, instructions });
}

export function deleteTaskGroup(groupId: string): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) throw new Error('missing-company-pin');
    await saveOnline(() => deleteDoc(doc(taskGroupsOf(pin), groupId)));
  };
}

function withoutId(task: WorkDayTask): Omit<WorkDayTask, 'id'> {
  const { id: _, ...fields } = task;
  return fields;
}
