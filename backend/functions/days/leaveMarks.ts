import { dateRangeIteration, toPortions } from '@/domain/utils/collections';
import type { DateRange } from '@/domain/records/dateRange';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import { MOST_LEAVE_DAYS } from '@/domain/timeOff/claims';
import { countsAsTimeOff } from '@/domain/totals/timeOffTotals';
import { isKey } from '../shared/callers';
import { collection } from '../shared/firebase';
import { settle } from '../shared/turns';
import { changedPlaces, companyStands, correctLists, isDay, type Place } from './dayLists';

type Version = TimeOffRequest | undefined;

export const requestsOf = (pin: string) => collection<TimeOffRequest>(`TimeOff/${pin}/Requests`);

/** Puts a request on its days while it stands. The versions only tell where to look. */
export async function markLeave(pin: string, id: string, before: Version, after: Version): Promise<void> {
  await correctLeave(pin, id, changedPlaces(leavePlaces(before), leavePlaces(after)));
}

export async function correctLeave(pin: string, id: string, places: readonly Place[]): Promise<void> {
  if (places.length === 0) return;
  await settle(async () => {
    const stored = (await requestsOf(pin).doc(id).get()).data();
    return (await companyStands(pin)) && correctLists(pin, id, places, leavePlaces(stored));
  });
}

export function leavePlaces(request: Version): Place[] {
  if (!request || !countsAsTimeOff(request) || !isKey(request.submittedBy)) return [];
  return leaveDays(request).map((day) => `${day}/timeOff/${request.submittedBy}`);
}

/** Each day costs a write, so there is an end to them whatever is stored. */
export const leaveDays = (request: Version): string[] =>
  Array.isArray(request?.days) ? request.days.slice(0, MOST_LEAVE_DAYS).filter(isDay) : [];

/** A query takes so many days. */
const MOST_DAYS = 10;

/** Together they find the requests for any of the days. */
export const leaveQueries = (pin: string, days: readonly string[]) =>
  toPortions(days, MOST_DAYS).map((some) => requestsOf(pin).where('days', 'array-contains-any', some));

/** The requests for any day of a range. */
export async function readLeave(pin: string, range: DateRange): Promise<TimeOffRequest[]> {
  const days: string[] = [];
  dateRangeIteration(range, (day) => days.push(day));
  const queries = leaveQueries(pin, days).map((query) => query.get());
  const found = (await Promise.all(queries)).flatMap(({ docs }) => docs);
  return [...new Map(found.map((document) => [document.id, document.data()])).values()];
}
