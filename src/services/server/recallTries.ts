import { deepEqual } from '@/domain/utils/collections';
import { isOffline } from '@/domain/utils/errors';

/** By the path of their record: all began with the same version of it. */
const tries = new Map<string, { opened: object | null; sent: object[] }>();

/**
 * Hands a save the earlier ones of the same editing that had no answer: nobody knows which of them arrived. `opened` is the
 * record as the editing began, null for a new one.
 */
export async function recallTries<Edited extends object, Result>(
  path: string,
  opened: Edited | null,
  edited: Edited,
  save: (sent: readonly Edited[]) => Promise<Result>,
): Promise<Result> {
  const held = tries.get(path);
  // Whoever opened the record anew has seen what arrived.
  const sent = (held && deepEqual(held.opened, opened) ? held.sent : []) as Edited[];
  tries.set(path, { opened, sent: [...sent, edited] });
  try {
    const result = await save(sent);
    tries.delete(path);
    return result;
  } catch (error) {
    if (isOffline(error)) tries.set(path, { opened, sent });
    throw error;
  }
}
