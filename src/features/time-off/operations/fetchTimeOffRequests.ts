import { getDocs, type Query, query, where } from 'firebase/firestore';
import { dateRangeIteration, toPortions } from '@/domain/collections';
import type { DateRange } from '@/domain/records/dateRange';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { withTimeLimit } from '@/services/withTimeLimit';
import { requestsOf } from '../references';

/** A query takes so many days. */
const MOST_DAYS = 10;

/** The requests that touch a range, under each of their days, also those outside it: of one member or, for admins, of all. */
export async function fetchTimeOffRequests(
  pin: string,
  range: DateRange,
  submittedBy?: string,
): Promise<Record<string, TimeOffRequest[]>> {
  const queries = requestQueries(pin, range, submittedBy).map((part) => getDocs(part.query));
  const found = (await withTimeLimit(Promise.all(queries))).flatMap(({ docs }) => docs);
  const byDay: Record<string, TimeOffRequest[]> = {};
  for (const request of new Map(found.map((one) => [one.id, one.data()])).values()) {
    for (const day of request.days) (byDay[day] ??= []).push(request);
  }
  return byDay;
}

/** A range in parts that the database can answer. */
export function requestQueries(
  pin: string,
  range: DateRange,
  submittedBy?: string | null,
): { days: string[]; query: Query<TimeOffRequest, TimeOffRequest> }[] {
  const days: string[] = [];
  dateRangeIteration(range, (day) => days.push(day));
  const ofMember = submittedBy ? [where('submittedBy', '==', submittedBy)] : [];
  return toPortions(days, MOST_DAYS).map((part) => ({
    days: part,
    query: query(requestsOf(pin), where('days', 'array-contains-any', part), ...ofMember),
  }));
}
