import type {
  TimeOffBalance,
  TimeOffBalanceHistoryEntry,
  TimeOffPolicy,
  TimeOffRequest,
} from '@/domain/records/timeOff';
import { collectionOf } from '@/services/firebase/firestore';

/** The id of an entry is the name of its document only. */
type StoredEntry = Omit<TimeOffBalanceHistoryEntry, 'id'>;

export const policiesOf = (pin: string) => collectionOf<TimeOffPolicy>(`TimeOff/${pin}/Policies`);

export const requestsOf = (pin: string) => collectionOf<TimeOffRequest>(`TimeOff/${pin}/Requests`);

/** By user. */
export const balancesOf = (pin: string) => collectionOf<TimeOffBalance>(`TimeOff/${pin}/Balances`);

export const historyOf = (pin: string, userId: string) =>
  collectionOf<StoredEntry>(`TimeOff/${pin}/Balances/${userId}/History`);
