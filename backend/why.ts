/**
 * Why are somebody's hours as they are? Lists what was pressed and corrected around a day, and which clocks had which hours after
 * that. It reads a copy of the records, so the server may run meanwhile. `npx tsx backend/why.ts "Ben Okafor" 2027-01-02`
 */
import { copyFileSync, existsSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { addDays, clockText, dayOf, HOUR_MS, instantOf, parseTime } from '@/domain/dates/dates';
import type { Company } from '@/domain/records/company';
import type { Employee } from '@/domain/records/people';
import type { ClockEventName, EditHistoryEntry, WorkDay, WorkDayIndexEntry } from '@/domain/records/workDay';
import { groupBy } from '@/domain/utils/collections';
import { withLists } from '@/domain/utils/storedLists';
import { getShiftId, joinOvernightShift } from '@/domain/workDays/joinOvernightShift';
import { replay } from '@/domain/workDays/replay';
import { readFixedHours, readLog, type StoredShift } from '@/domain/workDays/shiftLog';
import { began, endOf, startOf } from '@/domain/workDays/shiftSpan';
import { isHalf } from '@/domain/workDays/workDayPaths';
import { createLazyTree } from './embeddedFirebase/realtime/lazyTree';
import { openRows } from './embeddedFirebase/realtime/rows';
import { openStore } from './embeddedFirebase/store';
import { settingsOrEnd } from './settings';

const PRESSES: Record<ClockEventName, string> = {
  startingTimer: 'Clock In',
  endingTimer: 'Clock Out',
  startingLunch: 'Start Break',
  endingLunch: 'End Break',
};

function copyRecords(folder: string): string {
  const copy = mkdtempSync(join(tmpdir(), 'ovanto-why-'));
  // The log first: what a server moves from it into the other file meanwhile is then in both.
  for (const name of ['ovanto.sqlite-wal', 'ovanto.sqlite']) {
    if (existsSync(join(folder, name))) copyFileSync(join(folder, name), join(copy, name));
  }
  return copy;
}

function joinHalves(records: WorkDay[]): StoredShift {
  const [first, second = null] = records as [WorkDay, WorkDay?];
  return { shift: isHalf(first) ? joinOvernightShift(first, second) : first, records };
}

function explain(workDays: readonly WorkDay[], nameOf: (id: string) => string): string[] {
  const shifts = [...groupBy(workDays, getShiftId).values()]
    .map(joinHalves)
    .sort((one, other) => began(one.shift) - began(other.shift));
  const { offset } = shifts.map(({ shift }) => parseTime(startOf(shift))).find(Boolean) ?? { offset: 0 };
  const write = (ms: number) => {
    const [date, time] = [dayOf({ ms, offset }), clockText({ ms, offset }).slice(0, 5)];
    return date === day ? time : `${date.slice(5)} ${time}`;
  };
  const span = (start: number, end?: number) => `${write(start)} to ${end === undefined ? 'now' : write(end)}`;
  const log = readLog(shifts.map(({ shift }) => shift));
  const clocks = [...new Set([...shifts.map(({ shift }) => shift.id), ...log.map(({ clock }) => clock)])];
  const letterOf = (clock = '') => String.fromCodePoint(65 + clocks.indexOf(clock));

  const tellHours = ({ timestamp, clock: pressedOn }: EditHistoryEntry) => {
    const { shift: clock } = shifts.find(({ shift }) => shift.id === pressedOn) ?? {};
    const fixed = shifts.flatMap((one) => readFixedHours(one, clock ?? one.shift));
    return replay(
      log.filter(({ at }) => at <= timestamp),
      fixed.filter(({ typedAt = 0 }) => typedAt <= timestamp),
    ).map(({ clock: id, start, end, breaks, typed }) => {
      const rests = breaks.map((rest) => `, break ${span(rest.start, rest.end)}`);
      return `${letterOf(id)} ${span(start, end)}${rests.join('')}${typed ? `, ${typed.minutes} minutes of break` : ''}`;
    });
  };

  const entries = shifts.flatMap(({ shift }) => (shift.editHistory ?? []).map((entry) => ({ ...entry, of: shift.id })));
  const once = new Map(entries.map((entry) => [`${entry.timestamp} ${entry.event} ${entry.clock}`, entry]));
  const told = [...once.values()].sort((one, other) => one.timestamp - other.timestamp);
  return [
    ...told.map((entry) => {
      const { timestamp, employeeId, event, clock, of, set } = entry;
      const what = event ? PRESSES[event] : set ? 'corrects' : 'saves';
      const entered = Object.entries(set ?? {}).map(([field, value]) => ` ${field} ${value}`);
      const press = `${write(timestamp)}  ${nameOf(employeeId)}: ${what} ${letterOf(clock ?? of)}${entered.join()}`;
      return `${press.padEnd(40)}  → ${tellHours(entry).join('; ') || 'nothing'}`;
    }),
    'Stored:',
    ...shifts.map(({ shift }) => {
      const { id, queryDate, duration, startDate, paid, jobId } = shift;
      const when = startOf(shift) ? span(began(shift), startDate ? undefined : instantOf(endOf(shift))) : queryDate;
      const rest = [`${(duration / HOUR_MS).toFixed(2)} hours`, paid && 'paid', jobId && `job ${jobId}`, `id ${id}`];
      return `${letterOf(id)} ${when}, ${rest.filter(Boolean).join(', ')}`;
    }),
  ];
}

const [asked, day] = process.argv.slice(2);
const { DATA_DIR } = settingsOrEnd();
if (!asked || !day || !existsSync(join(DATA_DIR, 'ovanto.sqlite'))) {
  console.error('Name a person and a day, and the data folder in DATA_DIR if it is another than "data".');
  process.exit(1);
}
const copy = copyRecords(DATA_DIR);
const store = openStore(copy);
const tree = createLazyTree(openRows(store).all());
const read = <T>(...path: string[]) => (tree.get(path) ?? {}) as T;

let isFound = false;
for (const [pin, employees] of Object.entries(read<Record<string, Record<string, Employee>>>('CompaniesUsers'))) {
  const { owner, displayName = '' } = read<Company>('Companies', pin);
  const names = { [owner]: displayName };
  for (const { id, name } of Object.values(employees)) names[id] = name;
  for (const [id, name] of Object.entries(names)) {
    if (id !== asked && !name.toLowerCase().startsWith(asked.toLowerCase())) continue;
    const days = Object.entries(read<Record<string, WorkDayIndexEntry>>('WorkDays', pin, id));
    const near = days.filter(([, { queryDate }]) => addDays(day, -1) <= queryDate && queryDate <= addDays(day, 1));
    const workDays = near.map(([workDay]) => withLists(read<WorkDay>('WorkDaysMaster', pin, workDay)));
    isFound = true;
    console.log([`${name} (${id})`, ...explain(workDays, (who) => names[who] || who)].join('\n'));
  }
}
if (!isFound) console.error(`Nobody is called "${asked}".`);
store.close();
rmSync(copy, { recursive: true });
