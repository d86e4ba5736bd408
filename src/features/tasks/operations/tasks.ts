import { doc } from 'firebase/firestore';
import type { TaskGroup, WorkDayTask } from '@/domain/records/task';
import { markDeleted, removeDocument, saveDocument } from '@/services/server/saveDocument';
import type { AppThunk } from '@/store/dispatch';
import { getCompany } from '@/store/selectors/getters';
import { taskGroupsOf, tasksOf } from '../references';

// Listeners bring the changes into the store. An editor keeps a new record's id until it closes, so that a second try makes
// no second record. `opened` is the record as its editor began with it, null for a new one.

export async function addWorkDayTask(pin: string, task: WorkDayTask, opened: WorkDayTask | null): Promise<void> {
  const options = { together: RATES, opening: opened };
  await saveDocument(doc(tasksOf(pin), task.id), withoutId(task), opened && withoutId(opened), options);
}

/** 30 an hour must not become 30 times the wage. */
const RATES = [
  ['modifiesBaseWage', 'baseWageModifierValue', 'baseWageModifierType'],
  ['billable', 'billableRate', 'billableRateModifierType'],
];

/** History and reports still find it. */
export function deleteWorkDayTask(taskId: string): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) throw new Error('missing-company-pin');
    await markDeleted(doc(tasksOf(pin), taskId));
  };
}

export async function addTaskGroup(pin: string, group: TaskGroup, opened: TaskGroup | null): Promise<void> {
  await saveDocument(doc(taskGroupsOf(pin), group.id), group, opened, { lists: { tasks: 'ids', instructions: 'id' } });
}

export function deleteTaskGroup(groupId: string): AppThunk<Promise<void>> {
  return async (_dispatch, getState) => {
    const { pin } = getCompany(getState());
    if (!pin) throw new Error('missing-company-pin');
    await removeDocument(doc(taskGroupsOf(pin), groupId));
  };
}

function withoutId(task: WorkDayTask): Omit<WorkDayTask, 'id'> {
  const { id: _, ...fields } = task;
  return fields;
}
