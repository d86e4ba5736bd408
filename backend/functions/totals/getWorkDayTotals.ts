/*
 * Lets an admin, or a developer, have totals worked out for a range of days. The data of the call
 * is first turned into a request or refused, then the caller's right to the company is checked,
 * and only then is anything stored.
 */
import { onCall } from 'firebase-functions/https';
import { daysBetween, toDay } from '@/domain/dates/dates';
import { callerId, isDeveloper, isKey, refusal } from '../shared/callers';
import { requireAdmin } from '../companies/membership';
import { isDay } from '../days/dayLists';
import { provideTotals } from './cache';
import type { TotalsRequest } from './calculate';

const MOST_DAYS = 400;

/** Works out totals, which the app then finds in their document. */
export const getWorkDayTotals = onCall(async (call): Promise<null> => {
  const uid = callerId(call);
  const request = readRequest(call.data);
  if (!request) throw refusal('invalid-request', 'invalid-argument');
  if (!isDeveloper(uid)) await requireAdmin(request.companyPin, uid);
  await provideTotals(request);
  return null;
});

function readRequest(data: unknown): TotalsRequest | undefined {
  // Data that is no object gives an empty map, so it fails below like a missing range.
  const fields = new Map<string, unknown>(typeof data === 'object' && data !== null ? Object.entries(data) : []);
  const textOf = (name: string) => {
    const value = fields.get(name);
    return typeof value === 'string' ? value : null;
  };
  const [companyPin, start, end] = [textOf('companyPin') ?? '', textOf('start') ?? '', textOf('end') ?? ''];
  const [role, job, employee] = [textOf('role'), textOf('job'), textOf('employee')];
  const isRange = [start, end].every((day) => isDay(day) && toDay(day) === day);
  // Both ends count: March 1 to March 10 makes 10. An invalid day leaves 0, which is refused.
  const days = isRange ? daysBetween(start, end) + 1 : 0;
  // Role, job and employee may be missing; the company is checked in any case.
  const keys = [companyPin, ...[role, job, employee].filter(Boolean)];
  if (days < 1 || days > MOST_DAYS || !keys.every((key) => key !== null && isKey(key))) return undefined;
  return { companyPin, start, end, role, job, employee };
}
