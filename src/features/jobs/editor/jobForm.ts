import { renameDuplicateFileNames } from '@/domain/files/files';
import type { FileRecord } from '@/domain/records/file';
import type { Job } from '@/domain/records/job';
import type { TaskGroup } from '@/domain/records/task';
import { generateUid } from '@/domain/utils/ids';

export function createNewJob(client = ''): Job {
  return {
    id: generateUid(),
    createdAt: 0,
    name: '',
    client,
    description: '',
    address: '',
    details: '',
    archived: false,
    notes: [],
    accessList: [],
    tasks: [],
    taskGroup: null,
  };
}

/** The copies get ids of their own, because an instruction's id is also that of its chat. */
export function copyTaskGroup({ id, tasks, instructions }: TaskGroup): Partial<Job> {
  const notes = (instructions ?? []).map((instruction) => ({ ...instruction, id: generateUid() }));
  return { taskGroup: id, tasks: tasks ?? [], notes };
}

/** The folder as it is stored, and what the editor will do to it on Save. */
export interface JobFiles {
  stored: readonly FileRecord[];
  pending: readonly FileRecord[];
  removedIds: readonly string[];
}

export type JobFilesEvent =
  | { type: 'delivered' | 'picked'; files: readonly FileRecord[] }
  | { type: 'removed'; ids: readonly string[] }
  | { type: 'renamed'; id: string; name: string };

export const noFiles: JobFiles = { stored: [], pending: [], removedIds: [] };

export function reduceFiles(state: JobFiles, event: JobFilesEvent): JobFiles {
  const { pending } = state;
  switch (event.type) {
    case 'delivered': {
      // A save that failed later on may have stored some.
      const storedIds = new Set(event.files.map(({ id }) => id));
      return { ...state, stored: event.files, pending: pending.filter(({ id }) => !storedIds.has(id)) };
    }
    case 'picked':
      return { ...state, pending: [...renameDuplicateFileNames(event.files, getShownFiles(state)), ...pending] };
    case 'removed':
      return {
        ...state,
        pending: pending.filter(({ id }) => !event.ids.includes(id)),
        removedIds: [...state.removedIds, ...event.ids],
      };
    case 'renamed':
      return {
        ...state,
        pending: pending.map((file) => (file.id === event.id ? { ...file, name: event.name } : file)),
      };
  }
}

export function getShownFiles({ stored, pending, removedIds }: JobFiles): FileRecord[] {
  return [...pending, ...stored.filter(({ id }) => !removedIds.includes(id))];
}

export function getDeletedFiles({ stored, removedIds }: JobFiles): FileRecord[] {
  return stored.filter(({ id }) => removedIds.includes(id));
}
