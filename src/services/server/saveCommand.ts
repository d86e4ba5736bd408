import { generateUid } from '@/domain/utils/ids';
import { inTurn, type Turn } from './inTurn';
import { requireConnection } from './saveOnline';

/** Longer than two tries take on a slow line. */
const LATEST = 10_000;

/**
 * Saves what a press means that comes without a form, such as a deletion. When the line hangs, the SDK sends it later, perhaps
 * over what others have done since: it is refused then, and only tried again while the press is fresh. After a lost answer
 * `work` runs once more, and tells what is stored by then.
 */
export async function saveCommand<Result>(
  pin: string,
  subject: string,
  records: readonly string[],
  work: (turn: Turn) => Promise<Result>,
): Promise<Result> {
  await requireConnection();
  const end = Date.now() + LATEST;
  const run = (turn: Turn) => {
    const write: Turn['write'] = async (...write) => {
      if (Date.now() > end) throw new Error('timeout');
      return turn.write(...write);
    };
    return work({ ...turn, write });
  };
  return inTurn(pin, [subject], generateUid(), run, records);
}
