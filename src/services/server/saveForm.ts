import { generateUid } from '@/domain/utils/ids';
import { inTurn, type Turn } from './inTurn';
import { requireConnection } from './saveOnline';

/** A form as it was opened and as it is now. */
export interface FormEdit<Values extends object> {
  opened: Values;
  edited: Values;
  /** The same object for all tries of one opening, and for no other. Mostly `opened` is. */
  opening?: object;
}

const tries = new WeakMap<object, { name: string; edited: object }[]>();

/**
 * Saves a form in a turn of its `subject`. `work` gets what the edits have to be compared with: the form as it was opened, or
 * as the last try sent it that has arrived without an answer. What others have changed since then is no edit.
 */
export async function saveForm<Values extends object, Result>(
  pin: string,
  subject: string,
  { opened, edited, opening = opened }: FormEdit<Values>,
  work: (start: Values, turn: Turn) => Promise<Result>,
  records: readonly string[],
): Promise<Result> {
  await requireConnection();
  const name = generateUid();
  const sent = [...(tries.get(opening) ?? []), { name, edited }];
  tries.set(opening, sent);
  const run = (turn: Turn) => {
    const arrived = sent.findLast((earlier) => turn.hasArrived(earlier.name));
    return work((arrived?.edited as Values | undefined) ?? opened, turn);
  };
  const result = await inTurn(pin, [subject], name, run, records);
  tries.delete(opening);
  return result;
}
