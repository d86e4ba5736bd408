import type { Job } from '@/domain/records/job';
import type { Schedule } from '@/domain/records/schedule';
import type { TimeOffRequest } from '@/domain/records/timeOff';
import type { WorkDay } from '@/domain/records/workDay';
import { withLists } from '@/domain/utils/storedLists';
import { joinTaskChats, keepTaskChats } from './chat/chatRecords';
import { readRecord } from './companies/records';
import { isKey } from './shared/callers';
import { noteActivity } from './companies/usage';
import { isDay } from './days/dayLists';
import { leaveDays, markLeave } from './days/leaveMarks';
import { markSchedule } from './days/scheduleMarks';
import { markWorkDay } from './days/workDayMarks';
import { onDocumentWritten, onValueWritten } from './shared/events';
import { noticeLeave } from './notices/leave';
import { noticeLostHours } from './notices/lostHours';
import { noticeSchedule } from './notices/schedules';
import { noticeJobTask, noticeScheduleTask } from './notices/tasks';
import { noticeWorkDay } from './notices/workDays';
import { bookRequest } from './timeOff/ledger';
import { changeTotals } from './totals/changes';
import { stampDays } from './totals/heldDays';

type Versions<Item> = [before: Item | null, after: Item | null];

// What follows from the records that the app writes.

export const workDayWritten = onValueWritten('/WorkDaysMaster/{pin}/{id}', async ({ params: { pin, id }, data }) => {
  const [before, after]: Versions<WorkDay> = [withLists(data.before.val()), withLists(data.after.val())];
  const filed = [before?.queryDate, after?.queryDate].filter((day) => day !== undefined);
  const days = [...new Set(filed)].filter(isDay);
  await Promise.all([markWorkDay(pin, id, before, after), stampDays(pin, days)]);
  await changeTotals(pin, days);
  await noticeWorkDay(pin, before, after);
  await noticeLostHours(pin, before, after);
  if (after) await noteActivity(pin, after.submittedBy);
});

export const scheduleWritten = onValueWritten('/Schedules/{pin}/{id}', async ({ params: { pin, id }, data }) => {
  const [before, after]: Versions<Schedule> = [data.before.val(), data.after.val()];
  await markSchedule(pin, id, before, after);
  await noticeSchedule(pin, before, after);
  await noticeScheduleTask(pin, before, after);
  await keepTaskChats(pin, id, before, after);
  if (!after) return;
  const { splitFrom } = after;
  const old = before ?? (splitFrom ? await readRecord<Schedule>(`Schedules/${pin}/${splitFrom}`) : null);
  await joinTaskChats(pin, old, after);
});

export const jobWritten = onValueWritten('/Jobs/{pin}/{id}', async ({ params: { pin }, data }) => {
  const [before, after]: Versions<Job> = [withLists(data.before.val()), withLists(data.after.val())];
  await noticeJobTask(pin, before, after);
  if (after) await joinTaskChats(pin, { instructions: before?.notes }, { instructions: after.notes });
});

export const timeOffWritten = onDocumentWritten(
  'TimeOff/{pin}/Requests/{id}',
  async ({ params: { pin, id }, data }) => {
    const [before, after] = [data?.before, data?.after].map((version) => version?.data() as TimeOffRequest | undefined);
    const people = new Set([before?.submittedBy, after?.submittedBy].filter((uid) => uid !== undefined));
    const corrected = await Promise.all([...people].filter(isKey).map((uid) => bookRequest(pin, id, uid)));
    await markLeave(pin, id, before, after);
    await changeTotals(pin, [...new Set([before, after].flatMap(leaveDays))]);
    // A correction brings an event of its own.
    if (!corrected.includes(true)) await noticeLeave(pin, before, after);
  },
);

export const taskWritten = onDocumentWritten('CompanyWorkDayTasks/{pin}/WorkDayTasks/{id}', ({ params: { pin } }) =>
  changeTotals(pin, 'all'),
);

export const holidayWritten = onDocumentWritten('CompanyHolidays/{pin}/Holidays/{date}', ({ params: { pin, date } }) =>
  changeTotals(pin, [date].filter(isDay)),
);
