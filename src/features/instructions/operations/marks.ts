import type { Instruction } from '@/domain/records/instruction';
import { isPermissionDenied } from '@/domain/utils/errors';
import { readValue } from '@/services/firebase/database';
import { requireConnection } from '@/services/server/saveOnline';
import { savePlaces } from '@/services/server/savePlaces';

type Paths = Record<string, unknown>;

const MOST_TRIES = 3;

/**
 * Writes the paths that follow from the record as it is stored, with others that go along. When its list has changed on the
 * way, it begins anew.
 */
export async function saveMark<Stored>(
  record: string,
  plan: (stored: Stored) => Paths,
  others: Paths = {},
): Promise<void> {
  await requireConnection();
  for (let tries = 1; ; tries++) {
    const stored = await readValue<Stored>(record);
    const paths = stored ? plan(stored) : {};
    if (Object.keys(paths).length === 0) return;
    try {
      return void (await savePlaces({ ...paths, ...others }));
    } catch (error) {
      if (tries === MOST_TRIES || !isPermissionDenied(error)) throw error;
    }
  }
}

/** Gives an entry of a stored list its mark; nothing when somebody else was faster. Members may write no more than this. */
export function markPaths(
  list: string,
  stored: readonly Instruction[] | null | undefined,
  { id, isMarked = false, completedBy = null }: Pick<Instruction, 'id' | 'isMarked' | 'completedBy'>,
): Paths {
  const [index, entry] = Object.entries(stored ?? {}).find(([, one]) => one.id === id) ?? [];
  if (!entry || Boolean(entry.isMarked) === isMarked) return {};
  return {
    // The rules refuse this line, and the mark with it, once another entry stands in that place.
    [`Expected/${list}/${index}/${id}`]: null,
    [`${list}/${index}/isMarked`]: isMarked,
    [`${list}/${index}/completedBy`]: completedBy,
  };
}

/** The marks with the fields of their record that tell of them. */
export function withStamps(marks: Paths, record: string, stamps: Paths): Paths {
  if (Object.keys(marks).length === 0) return {};
  return {
    ...marks,
    ...Object.fromEntries(Object.entries(stamps).map(([field, value]) => [`${record}/${field}`, value])),
  };
}
