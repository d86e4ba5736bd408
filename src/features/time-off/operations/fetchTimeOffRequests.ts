import { getDocsFromServer } from 'firebase/firestore';
import type { DateRange } from '@/domain/records/dateRange';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { requestQueries } from '../references';

/** The requests that touch a range, under each of their days, also those outside it: of one member or, for admins, of all. */
export async function fetchTimeOffRequests(
  pin: string,
  range: DateRange,
  submittedBy?: string,
): Promise<Record<string, TimeOffRequest[]>> {
  const queries = requestQueries(pin, range, submittedBy).map((part) => getDocsFromServer(part.query));
  const found = (await withTimeLimit(Promise.all(queries))).flatMap(({ docs }) => docs);
  const byDay: Record<string, TimeOffRequest[]> = {};
  for (const request of new Map(found.map((one) => [one.id, one.data()])).values()) {
    for (const day of request.days) (byDay[day] ??= []).push(request);
  }
  return byDay;
}
