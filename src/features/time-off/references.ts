import { type Query, query, where } from 'firebase/firestore';
import { dateRangeIteration, toPortions } from '@/domain/utils/collections';
import type { DateRange } from '@/domain/records/dateRange';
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

/** A query takes so many days. */
const MOST_DAYS = 10;

/** The days of a range in parts that the database can answer. */
export function queriedDays(range: DateRange): string[][] {
  const days: string[] = [];
  dateRangeIteration(range, (day) => days.push(day));
  return toPortions(days, MOST_DAYS);
}

export function requestQueries(
  pin: string,
  range: DateRange,
  submittedBy?: string | null,
): { days: string[]; query: Query<TimeOffRequest, TimeOffRequest> }[] {
  const ofMember = submittedBy ? [where('submittedBy', '==', submittedBy)] : [];
  return queriedDays(range).map((part) => ({
    days: part,
    query: query(requestsOf(pin), where('days', 'array-contains-any', part), ...ofMember),
  }));
}

/** By user. */
export const balancesOf = (pin: string) => collectionOf<TimeOffBalance>(`TimeOff/${pin}/Balances`);

export const historyOf = (pin: string, userId: string) =>
  collectionOf<StoredEntry>(`TimeOff/${pin}/Balances/${userId}/History`);
