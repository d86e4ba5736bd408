import {
  addDays,
  atClock,
  DAY_MS,
  dayOf,
  HOUR_MS,
  MINUTE_MS,
  type OffsetTime,
  toTimeText,
  weekdayOf,
} from '@/domain/dates/dates';
import { decrementPayPeriod, findPayPeriodRange } from '@/domain/dates/payPeriods';
import type { Company } from '@/domain/records/company';
import type { DateRange } from '@/domain/records/dateRange';
import type { TaskHistoryEntry } from '@/domain/records/task';
import type { WorkDay, WorkDayBreak } from '@/domain/records/workDay';
import { calculateDetailedDuration } from '@/domain/workDays/durations';
import { shouldSplitOvernightShift, splitOvernightShift } from '@/domain/workDays/splitOvernightShift';
import { laidOff, members } from './people';

const DAYS = 28;
const NIGHT = { person: 'demo-jonas', daysAgo: 3 };

/** What people work on by their role: a job each, with the tasks of a day and when the second one begins. */
const WORK: Record<string, { jobs: string[]; tasks: string[] }> = {
  'demo-roofers': { jobs: ['demo-wharf'], tasks: ['demo-strip', 'demo-shingle'] },
  'demo-carpenters': { jobs: ['demo-gym', 'demo-juniper'], tasks: ['demo-frame'] },
  'demo-office': { jobs: ['demo-workshop'], tasks: [] },
};

const NOTES = [
  'Two bundles of shingles were wet, put them aside.',
  'The caretaker wants the yard clear by Friday.',
  'Gutter on the north side is loose.',
];

/** The period that waits for its pay day. */
export function lastPayPeriod({ payPeriod, cutOffs }: Company, today: string): DateRange {
  return decrementPayPeriod(findPayPeriodRange(today, payPeriod, cutOffs), payPeriod, cutOffs);
}

/**
 * The hours of the last four weeks, with a shift over midnight and two people who are at work right now. Somebody was laid off
 * at the end of the last pay period.
 */
export function makeWorkDays(
  company: Company,
  now: OffsetTime,
  isOff: (uid: string, day: string) => boolean,
): WorkDay[] {
  const today = dayOf(now);
  const unpaid = lastPayPeriod(company, today);
  const crew = [...members.map(({ employee }) => employee), laidOff.employee];
  const finished: WorkDay[] = [];
  for (let back = DAYS; back > 0; back--) {
    const day = addDays(today, -back);
    if (weekdayOf(day) % 6 === 0) continue;
    const noon = atClock({ ...now, ms: now.ms - back * DAY_MS }, 12, 0);
    crew.forEach(({ id, roleId }, person) => {
      if (isOff(id, day) || (id === NIGHT.person && back === NIGHT.daysAgo)) return;
      if (id === laidOff.employee.id && day > unpaid.end) return;
      // Nobody comes and goes to the minute.
      const lag = ((person * 7 + back * 5) % 4) * 5;
      const [start, end] = [atClock(noon, 7, lag), atClock(noon, 15, 30 + ((person + back) % 5) * 15)];
      const workDay = makeWorkDay(company, id, roleId, back, start, end, atClock(noon, 12, 0));
      finished.push(day < unpaid.start ? { ...workDay, paid: unpaid.start } : workDay);
    });
  }
  const evening = atClock({ ...now, ms: now.ms - NIGHT.daysAgo * DAY_MS }, 20, 0);
  const morning = { ...evening, ms: evening.ms + 6 * HOUR_MS };
  const night = makeWorkDay(company, NIGHT.person, 'demo-carpenters', 0, evening, morning);
  const halves = shouldSplitOvernightShift(night, company) ? splitOvernightShift(night) : [night];

  const running = ['demo-tomasz', 'demo-sofia'].map((id, index) => {
    const start = { ...now, ms: now.ms - (2 + index) * HOUR_MS - 10 * MINUTE_MS };
    return clockIn(makeWorkDay(company, id, index === 0 ? 'demo-roofers' : 'demo-carpenters', 0, start, now), start);
  });
  return [...finished, ...halves, ...running];
}

function makeWorkDay(
  { pin }: Company,
  employeeID: string,
  roleId: string | null | undefined,
  variation: number,
  start: OffsetTime,
  end: OffsetTime,
  lunch?: OffsetTime,
): WorkDay {
  const [startTime, endTime, day] = [toTimeText(start), toTimeText(end), dayOf(start)];
  const { jobs, tasks } = WORK[roleId ?? ''] ?? { jobs: [], tasks: [] };
  const breaks = lunch && [makeBreak(lunch, 30)];
  const lunchTime = lunch ? '30' : '0';
  const id = `${employeeID}-${day}`;
  // Each once, four days apart.
  const note = employeeID === 'demo-aisha' ? NOTES[(variation - 1) / 4] : undefined;
  return {
    id,
    company: pin,
    employeeID,
    date: day,
    queryDate: day,
    duration: calculateDetailedDuration(startTime, lunchTime, endTime, breaks),
    startTime,
    endTime,
    timerStart: startTime,
    timerEnd: endTime,
    lunchTime,
    jobId: jobs[variation % jobs.length] ?? '',
    submittedBy: employeeID,
    updatedAt: end.ms,
    ...(breaks && { breaks, tasks: makeRuns(id, tasks, start, breaks[0], end) }),
    ...(note && { notes: [{ id: `${id}-note`, text: note }] }),
  };
}

function makeBreak(start: OffsetTime, minutes: number): WorkDayBreak {
  const duration = minutes * MINUTE_MS;
  return { startTime: toTimeText(start), endTime: toTimeText({ ...start, ms: start.ms + duration }), duration };
}

/** One task before lunch and the other after it. */
function makeRuns(
  id: string,
  tasks: readonly string[],
  start: OffsetTime,
  lunch: WorkDayBreak | undefined,
  end: OffsetTime,
): TaskHistoryEntry[] {
  const spans = [
    [toTimeText(start), lunch?.startTime ?? ''],
    [lunch?.endTime ?? '', toTimeText(end)],
  ] as const;
  return spans.flatMap(([startTime, endTime], index) => {
    const taskId = tasks[index % tasks.length];
    const duration = calculateDetailedDuration(startTime, '0', endTime);
    return taskId ? [{ id: `${id}-${index}`, taskId, startTime, endTime, duration }] : [];
  });
}

/** The same work day while its timer runs. */
function clockIn(workDay: WorkDay, start: OffsetTime): WorkDay {
  const { timerEnd: _, endTime: __, ...open } = workDay;
  const startDate = toTimeText(start);
  const task = workDay.employeeID === 'demo-tomasz' ? 'demo-shingle' : 'demo-frame';
  const activeTask = { id: task, duration: 0, timerStart: startDate, startTime: startDate };
  return { ...open, id: `${open.id}-now`, duration: 0, startDate, activeTask, updatedAt: start.ms };
}

/** Record, indexes and timer change together, as in the app. */
export function workDayRecords(pin: string, workDays: readonly WorkDay[]): Record<string, unknown> {
  return Object.fromEntries(
    workDays.flatMap((workDay) => {
      const { id, employeeID, jobId, queryDate, updatedAt, startDate } = workDay;
      const entry = { queryDate, updatedAt };
      return [
        [`WorkDaysMaster/${pin}/${id}`, workDay],
        [`WorkDays/${pin}/${employeeID}/${id}`, entry],
        ...(jobId ? [[`WorkDaysJob/${pin}/${jobId}/${id}`, entry]] : []),
        ...(startDate ? [[`WorkDayTimers/${pin}/${employeeID}`, workDay]] : []),
      ];
    }),
  );
}
