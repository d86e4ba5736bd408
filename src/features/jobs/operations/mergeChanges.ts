import { deepEqual } from '@/domain/collections';
import type { Instruction } from '@/domain/records/instruction';

/** Both databases refuse undefined, also inside of lists. */
export function withoutUndefined<Stored>(record: Stored): Stored {
  return JSON.parse(JSON.stringify(record));
}

/** What an editor changed of a record since it opened it; undefined is what it took away. */
export function changedFields<Edited extends object>(opened: Edited, edited: Edited): Partial<Edited> {
  const changes: Partial<Edited> = {};
  for (const field in { ...opened, ...edited }) {
    if (!deepEqual(asStored(opened[field]), asStored(edited[field]))) changes[field] = edited[field];
  }
  return changes;
}

/** Lays an edited list over the stored one, on which others may have worked meanwhile. */
export function mergeNotes(
  stored: readonly Instruction[],
  opened: readonly Instruction[],
  edited: readonly Instruction[],
): Instruction[] {
  const [now, before] = [stored, opened].map((notes) => new Map(notes.map((note) => [note.id, note])));
  const merged = edited.flatMap((note) => {
    const [held, was] = [now?.get(note.id), before?.get(note.id)];
    if (held) return { ...held, ...(was ? changedFields(was, note) : note) };
    // Somebody else deleted it. What was written into it since must not be lost.
    return was && deepEqual(was, note) ? [] : note;
  });
  const editedIds = new Set(edited.map(({ id }) => id));
  return [...merged, ...stored.filter(({ id }) => !before?.has(id) && !editedIds.has(id))];
}

/** Neither empty lists nor undefined are stored. */
function asStored(value: unknown): unknown {
  return value === undefined || (Array.isArray(value) && value.length === 0) ? null : value;
}
