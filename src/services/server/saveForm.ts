import { inTurn, type Turn } from './inTurn';
import { findArrived, recallTries } from './recallTries';
import { requireConnection } from './saveOnline';

/** A form as it was opened and as it is now. */
export interface FormEdit<Values extends object> {
  opened: Values;
  edited: Values;
  /** The same object for all tries of one opening, and for no other. Mostly `opened` is. */
  opening?: object;
}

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
  return recallTries(opening, edited, (sent, name) =>
    inTurn(pin, [subject], name, (turn) => work(findArrived(sent, turn) ?? opened, turn), records),
  );
}
