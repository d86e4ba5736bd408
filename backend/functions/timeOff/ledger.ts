import { type DocumentReference, FieldValue, type Transaction } from 'firebase-admin/firestore';
import type { TimeOffBalanceHistoryEntry, TimeOffRequest } from '@/domain/records/timeOff';
import { deepEqual } from '@/domain/utils/collections';
import { companyStands } from '../days/dayLists';
import { requestsOf } from '../days/leaveMarks';
import { collection, firestore } from '../shared/firebase';
import { checkClaim } from './claims';

type Entry = Omit<TimeOffBalanceHistoryEntry, 'id'>;

/**
 * Books a request into the balance of whom it is for: once when it is there, and once back when it is denied or gone.
 * The names of the entries tell what has been booked, so a second event finds nothing left to do. A new request is
 * checked in the same transaction, so that two at once cannot both take what is left. Tells whether it was corrected.
 */
export async function bookRequest(pin: string, id: string, submittedBy: string): Promise<boolean> {
  if (!(await companyStands(pin))) return false;
  const balance = firestore.doc(`TimeOff/${pin}/Balances/${submittedBy}`);
  const history = collection<Entry>(`${balance.path}/History`);
  const [taken, returned] = [history.doc(`${id}-taken`), history.doc(`${id}-returned`)];

  return firestore.runTransaction(async (transaction) => {
    const sent = (await transaction.get(requestsOf(pin).doc(id))).data();
    const held = (await transaction.get(taken)).data();
    const isReturned = (await transaction.get(returned)).exists;
    const request = sent && !held ? await checkClaim(transaction, pin, { ...sent, id }) : sent;
    const isCorrected = request !== undefined && !deepEqual(request, sent);
    if (isCorrected) transaction.set(requestsOf(pin).doc(id), request);

    const booked = held ?? (request && takenEntry(request));
    if (booked && !held) book(transaction, balance, taken, booked);
    if (booked && !isReturned && (!request || request.approvalStatus === 'denied')) {
      const type = request ? 'request-denied' : 'request-deleted';
      book(transaction, balance, returned, { ...booked, type, balance: 0 - booked.balance, timestamp: Date.now() });
    }
    return isCorrected;
  });
}

const takenEntry = ({ balanceUsed, startDate, endDate, policy }: TimeOffRequest): Entry => ({
  type: 'request',
  // Without a negative zero.
  balance: 0 - balanceUsed,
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
