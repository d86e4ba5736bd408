import { addDays, instantOf, MINUTE_MS, toDay } from '@/domain/dates/dates';
import { toMinutes } from '@/domain/pay/breakShares';
import { removeDuplicates } from '@/domain/utils/collections';
import type { WorkDay } from '@/domain/records/workDay';
import { getShiftId } from '@/domain/workDays/joinOvernightShift';
import { fetchEmployeeWorkDays } from '../operations/fetchWorkDays';
import { mergeClockIns } from '../operations/mergeClockIns';
import { joinStored } from '../operations/workDayApi';

// Somebody clocks in without a connection, and again on another device, or has an admin do it: both clocks count the same hours.

const JUST_NOW = 30 * MINUTE_MS;

export interface ParallelShift {
  shift: WorkDay;
  /** Two when it was split. */
  records: WorkDay[];
}

/** The finished and unpaid shifts that a person has clocked beside an arriving one. */
export async function findParallelShifts(pin: string, arriving: WorkDay): Promise<ParallelShift[]> {
  const { startTime, startDate, endTime, employeeID, id } = arriving;
  const start = instantOf(startTime);
  // Beside a clock that has just begun nobody can have finished anything.
  if (!startTime || (startDate && Date.now() - start < JUST_NOW)) return [];
  // Half of a night may be filed a day before, or after.
  const lastDay = startDate ? undefined : addDays(toDay(endTime), 1);
  const found = await fetchEmployeeWorkDays(pin, [employeeID], addDays(toDay(startTime), -1), lastDay);
  const around = Object.values(found);
  return removeDuplicates(around.map(getShiftId)).flatMap((shiftId) => {
    const records = around.filter((record) => getShiftId(record) === shiftId);
    const shift = joinStored(records);
    if (!shift?.timerStart || shift.startDate || shift.id === id || records.some(({ paid }) => paid)) return [];
    const [from, to] = [instantOf(shift.startTime), instantOf(shift.endTime)];
    const end = startDate ? Infinity : instantOf(endTime);
    const common = Math.min(to, end) - Math.max(from, start);
    // Clocks differ, and times are rounded or corrected: shifts that follow one another may overlap too.
    return common > Math.min(to - from, end - start) / 2 ? [{ shift, records }] : [];
  });
}

/** Makes one shift of both, from the earlier start to the later end. */
export function joinParallelShift({ shift }: ParallelShift, arriving: WorkDay): WorkDay {
  if (shift.startDate) return mergeClockIns(shift, arriving);
  const { startTime, endTime, timerEnd, lunchTime } = shift;
  const isLonger = !arriving.startDate && instantOf(endTime) > instantOf(arriving.endTime);
  const reopened = { ...shift, startDate: startTime, endTime: null, timerEnd: null, duration: 0 };
  return mergeClockIns(reopened, {
    ...arriving,
    ...(isLonger && { endTime, timerEnd }),
    // Whoever clocks twice tells of the same breaks twice.
    lunchTime: String(Math.max(0, toMinutes(arriving.lunchTime) - toMinutes(lunchTime))),
  });
}
