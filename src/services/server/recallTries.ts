import { generateUid } from '@/domain/utils/ids';
import { isOffline } from '@/domain/utils/errors';
import type { Turn } from './inTurn';

export interface Try<Edited extends object> {
  name: string;
  edited: Edited;
}

/** By the opening of their form. */
const tries = new Map<object | string, Try<object>[]>();

/**
 * Hands a save the earlier ones of the same `opening` of a form that had no answer. The opening is the record as the form began
 * with it: the very same object for all tries, and one of its own for each form; or the path of a new record.
 */
export async function recallTries<Edited extends object, Result>(
  opening: object | string,
  edited: Edited,
  save: (sent: readonly Try<Edited>[], name: string) => Promise<Result>,
  name = generateUid(),
): Promise<Result> {
  const sent = (tries.get(opening) ?? []) as Try<Edited>[];
  tries.set(opening, [...sent, { name, edited }]);
  try {
    const result = await save(sent, name);
    tries.delete(opening);
    return result;
  } catch (error) {
    if (isOffline(error)) tries.set(opening, sent);
    throw error;
  }
}

/** What the latest of these tries that got through has written. */
export const findArrived = <Edited extends object>(sent: readonly Try<Edited>[], turn: Turn): Edited | undefined =>
  sent.findLast(({ name }) => turn.recall(name))?.edited;
