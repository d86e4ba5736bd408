import { collection, type CollectionReference, doc } from 'firebase/firestore';
import type {
  TimeOffBalance,
  TimeOffBalanceHistoryEntry,
  TimeOffPolicy,
  TimeOffRequest,
} from '@/domain/records/timeOff';
import { firestore } from '@/services/firebase/firestore';

/** The id of an entry is the name of its document only. */
export type StoredEntry = Omit<TimeOffBalanceHistoryEntry, 'id'>;

// The one place that says which records lie where.

export const policiesOf = (pin: string) =>
  collection(firestore(), `TimeOff/${pin}/Policies`) as CollectionReference<TimeOffPolicy, TimeOffPolicy>;

export const requestsOf = (pin: string) =>
  collection(firestore(), `TimeOff/${pin}/Requests`) as CollectionReference<TimeOffRequest, TimeOffRequest>;

/** By user. */
export const balancesOf = (pin: string) =>
  collection(firestore(), `TimeOff/${pin}/Balances`) as CollectionReference<TimeOffBalance, TimeOffBalance>;

export const historyOf = (pin: string, userId: string) =>
  collection(doc(balancesOf(pin), userId), 'History') as CollectionReference<StoredEntry, StoredEntry>;
