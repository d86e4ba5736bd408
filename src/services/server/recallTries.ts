import { isOffline } from '@/domain/utils/errors';

/** By the path of their record. */
const tries = new Map<string, object[]>();

/** Hands a save the earlier ones of the same record that had no answer: nobody knows which of them arrived. */
export async function recallTries<Edited extends object, Result>(
  path: string,
  edited: Edited,
  save: (sent: readonly Edited[]) => Promise<Result>,
): Promise<Result> {
  const sent = (tries.get(path) ?? []) as Edited[];
  tries.set(path, [...sent, edited]);
  try {
    const result = await save(sent);
    tries.delete(path);
    return result;
  } catch (error) {
    if (isOffline(error)) tries.set(path, sent);
    throw error;
  }
}
