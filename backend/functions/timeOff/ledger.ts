import { type DocumentReference, FieldValue, type Transaction } from 'firebase-admin/firestore';
import type { TimeOffBalanceHistoryEntry, TimeOffRequest } from '@/domain/records/timeOff';
import { companyStands } from '../days/dayLists';
import { requestsOf } from '../days/leaveMarks';
import { collection, firestore } from '../shared/firebase';

type Entry = Omit<TimeOffBalanceHistoryEntry, 'id'>;

/**
 * Books a request into the balance of whom it is for: once when it is there, and once back when it is denied or gone.
 * The names of the entries tell what has been booked, so a second event finds nothing left to do.
 */
export async function bookRequest(pin: string, id: string, submittedBy: string): Promise<void> {
  if (!(await companyStands(pin))) return;
  const balance = firestore.doc(`TimeOff/${pin}/Balances/${submittedBy}`);
  const history = collection<Entry>(`${balance.path}/History`);
  const [taken, returned] = [history.doc(`${id}-taken`), history.doc(`${id}-returned`)];

  await firestore.runTransaction(async (transaction) => {
    const request = (await transaction.get(requestsOf(pin).doc(id))).data();
    const held = (await transaction.get(taken)).data();
    const isReturned = (await transaction.get(returned)).exists;
    const booked = held ?? (request && takenEntry(request));
    if (!booked) return;
    if (!held) book(transaction, balance, taken, booked);
    if (isReturned || (request && request.approvalStatus !== 'denied')) return;
    const type = request ? 'request-denied' : 'request-deleted';
    // Without a negative zero.
    const amount = 0 - booked.balance;
    book(transaction, balance, returned, { ...booked, type, balance: amount, timestamp: Date.now() });
  });
}

const takenEntry = ({ balanceUsed, startDate, endDate, policy }: TimeOffRequest): Entry => ({
  type: 'request',
  // Members write their own requests, but cannot give themselves leave with them.
  balance: 0 - Math.max(0, Number(balanceUsed) || 0),
  startDate,
  endDate,
  policy,
  timestamp: Date.now(),
  datePeriod: startDate,
});

function book(
  transaction: Transaction,
  balance: DocumentReference,
  place: DocumentReference<Entry>,
  entry: Entry,
): void {
  const used = { [entry.datePeriod]: FieldValue.increment(entry.balance) };
  transaction.set(balance, { [entry.policy]: { used } }, { merge: true });
  transaction.create(place, entry);
}
