import { changedFields } from '@/domain/utils/mergeChanges';
import { NO_COMPANY } from '@/domain/records/company';
import type { WorkDay } from '@/domain/records/workDay';
import { getJoinedId } from '@/domain/workDays/joinOvernightShift';
import { getHalfIds } from '@/domain/workDays/splitOvernightShift';
import { readCompany } from '@/features/account';
import { getWorkDays } from '../operations/readWorkDays';
import { saveShift, tryAgain } from '../operations/workDayApi';
import { isHalf } from '../operations/workDayPaths';

interface Sending {
  /** The record that the change was made of; nothing for a new one. */
  base?: WorkDay;
  /** An earlier try may have arrived. */
  isRetry: boolean;
}

/**
 * Sends what a device has kept of a work day. Resolves to how it stands then: in two records when it was split, in none when
 * somebody deleted it and the change has no hours to keep.
 */
export function sendWorkDay(workDay: WorkDay, sending: Sending): Promise<WorkDay[]> {
  return tryAgain(() => send(workDay, sending));
}

async function send(workDay: WorkDay, { base, isRetry }: Sending): Promise<WorkDay[]> {
  const pin = workDay.company ?? '';
  const company = (await readCompany(pin)) ?? { ...NO_COMPANY, pin };
  const found = await findWorkDay(pin, workDay, isRetry || Boolean(base));
  if (!found) return base && !changesHours(base, workDay) ? [] : saveShift(company, [], base, workDay);
  const { id, stored } = found;
  // A new record, and the end of a shift that is split now, have arrived.
  if (isRetry && (!base || stored.every((record) => record.id !== workDay.id))) return stored;
  return saveShift(company, stored, base, { ...workDay, id });
}

/** How often the halves of a shift may have been joined and split again, until a device that was away finds it no more. */
const EDITS = 8;

/** Finds a work day on the server, also after its shift was split or joined. */
export async function findWorkDay(
  pin: string,
  workDay: WorkDay,
  mayHaveMoved = true,
): Promise<{ id: string; stored: WorkDay[] } | undefined> {
  let { id } = workDay;
  const direct = await getWorkDays(pin, isHalf(workDay) ? [id] : [id, ...getHalfIds(id)]);
  if (direct.length > 0) return { id, stored: direct };
  if (!mayHaveMoved || isHalf(workDay)) return undefined;
  const ids = Array.from({ length: EDITS }, () => (id = getJoinedId(getHalfIds(id)[0])));
  const tries = await Promise.all(
    ids.map(async (later) => ({ id: later, stored: await getWorkDays(pin, [later, ...getHalfIds(later)]) })),
  );
  return tries.find(({ stored }) => stored.length > 0);
}

const HOURS = ['startDate', 'startTime', 'endTime', 'duration', 'lunchStartDate', 'lunchTime', 'breaks'];

const changesHours = (base: WorkDay, workDay: WorkDay) =>
  HOURS.some((field) => Object.hasOwn(changedFields(base, workDay), field));
