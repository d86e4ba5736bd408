import { inTurn, type Turn } from './inTurn';
import { findArrived, recallTries } from './recallTries';
import { requireConnection } from './saveOnline';

/** A form as it was opened, null for a new record, and as it is now. */
export interface FormEdit<Values extends object, Opened extends Values | null = Values> {
  opened: Opened;
  edited: Values;
  /** The same for all tries of one opening, and for no other. Mostly `opened` is; a new record has its path. */
  opening?: object | string | null;
}

/**
 * Saves a form in a turn of its `subject`. `work` gets what the edits have to be compared with: the form as it was opened, or
 * as the last try sent it that has arrived without an answer. What others have changed since then is no edit.
 */
export async function saveForm<Values extends object, Result, Opened extends Values | null = Values>(
  pin: string,
  subject: string,
  { opened, edited, opening = opened }: FormEdit<Values, Opened>,
  work: (start: Values | Opened, turn: Turn) => Promise<Result>,
  records: readonly string[],
): Promise<Result> {
  await requireConnection();
  return recallTries(opening ?? subject, edited, (sent, name) =>
    inTurn(pin, [subject], name, (turn) => work(findArrived(sent, turn) ?? opened, turn), records),
  );
}
