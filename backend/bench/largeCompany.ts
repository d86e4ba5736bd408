import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { addDays, HOUR_MS, weekdayOf } from '@/domain/dates/dates';
import { addToRecordedDatesUpdater } from '@/domain/recordedDates/recordedWorkDays';
import type { Company } from '@/domain/records/company';
import type { RecordedDate } from '@/domain/records/recordedDate';
import type { WorkDay } from '@/domain/records/workDay';
import { createRealtime } from '../embeddedFirebase/realtime';
import { databaseRules } from '../embeddedFirebase/rules/database';
import { openStore } from '../embeddedFirebase/store';

// A company of 200 people after three years: 150,000 work days.

export const PEOPLE = Array.from({ length: 200 }, (_, index) => `person${index}`.padEnd(28, 'x'));
export const JOBS = Array.from({ length: 20 }, (_, index) => `job${index}`.padEnd(36, '0'));
const DAYS = 750;

/** Spread like real ids, but known. */
export const idOf = (uid: string, day: string) =>
  createHash('sha256')
    .update(day + uid)
    .digest('hex')
    .slice(0, 36);

function workDay(pin: string, uid: string, index: number, day: string): WorkDay {
  const at = (time: string) => `${day}T${time}:00-05:00`;
  const position = { latitude: 45.5231 + index / 10_000, longitude: -122.6765 };
  const address = '18 Wharf Street, Portland, OR 97209, United States';
  return {
    id: idOf(uid, day),
    company: pin,
    employeeID: uid,
    date: day,
    queryDate: day,
    duration: 8 * HOUR_MS,
    startTime: at('07:00'),
    endTime: at('15:30'),
    lunchTime: '30',
    breaks: [{ startTime: at('12:00'), endTime: at('12:30'), duration: HOUR_MS / 2, startPosition: position }],
    timerStart: at('07:00'),
    timerEnd: at('15:30'),
    startPosition: position,
    endPosition: position,
    startLocation: address,
    endLocation: address,
    jobId: JOBS[index % JOBS.length],
    tasks: ['07:00', '10:00'].map((start, run) => ({
      id: `${run}`,
      taskId: `task${run}`,
      duration: 3 * HOUR_MS,
      startTime: at(start),
      endTime: at(run === 0 ? '10:00' : '15:30'),
    })),
    submittedBy: uid,
    updatedAt: 1_700_000_000_000,
    editHistory: [{ employeeId: uid, timestamp: 1_700_000_000_000, deviceInfo: { id: uid, brand: 'A', model: 'B' } }],
  };
}

/** The latest first. */
export function getWorkingDays(lastDay: string): string[] {
  const days = [lastDay];
  for (let day = addDays(lastDay, -1); days.length < DAYS; day = addDays(day, -1)) {
    if (weekdayOf(day) % 6 !== 0) days.push(day);
  }
  return days;
}

/** `more` are further records, by their paths. Fewer `days` spare minutes where the history does not matter. */
export async function fillCompany(
  folder: string,
  company: Company & { pin: string },
  lastDay: string,
  more = {},
  days = DAYS,
): Promise<void> {
  const { pin } = company;
  const store = openStore(folder);
  const rules = databaseRules(readFileSync(new URL('../rules/database.rules.json', import.meta.url), 'utf8'));
  const events = { databasePatterns: [], documentPatterns: [], add: () => undefined };
  const realtime = createRealtime({ store, rules, events, verify: () => null, addressFor: () => 'http://localhost' });
  const members = PEOPLE.map((uid, index) => [uid, { id: uid, name: `Person ${index}`, roleId: 'crew' }]);
  const wages = PEOPLE.map((uid, index) => [uid, String(20 + (index % 9))]);
  const overtimeSettings = { enabled: true, type: 'weekly', cutOffHours: 40, percentIncrease: 1.5 };
  await realtime.write({
    [`CompaniesUsers/${pin}`]: Object.fromEntries(members),
    [`Wages/${pin}`]: Object.fromEntries(wages),
    [`Companies/${pin}`]: { ...company, payPeriod: 'monthly', overtimeSettings },
  });
  await realtime.write(more);
  for (const day of getWorkingDays(lastDay).slice(0, days)) {
    const workDays = PEOPLE.map((uid, index) => workDay(pin, uid, index, day));
    const marks = workDays.reduce<RecordedDate>((record, one) => addToRecordedDatesUpdater(one)(record), {});
    const entry = { queryDate: day, updatedAt: 1 };
    await realtime.write({
      [`RecordedDates/${pin}/${day}`]: marks,
      ...Object.fromEntries(
        workDays.flatMap((record) => [
          [`WorkDaysMaster/${pin}/${record.id}`, record],
          [`WorkDays/${pin}/${record.employeeID}/${record.id}`, entry],
          [`WorkDaysJob/${pin}/${record.jobId}/${record.id}`, entry],
        ]),
      ),
    });
  }
  await realtime.stop();
  // So the next start counts the company among those at work, by the days that it has hours for.
  await store.write(() => store.set('working companies', undefined));
  store.close();
}
