import type { TaskGroup } from '@/domain/records/task';
import { generateUid } from '@/domain/utils/ids';
import { instructionHasContent } from '@/features/instructions';

/** A new group gets its id here, so that a second try to save it makes no second group. */
export const openTaskGroupForm = (group?: TaskGroup): TaskGroup => ({
  id: generateUid(),
  title: '',
  tasks: [],
  instructions: [],
  ...group,
});

export const formToTaskGroup = (form: TaskGroup): TaskGroup => ({
  ...form,
  instructions: form.instructions.filter(instructionHasContent),
});

export const lacksTitle = ({ title }: TaskGroup): boolean => !title.trim();
