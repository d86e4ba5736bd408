import { LinkMessageTypes } from '@/domain/constants';
import { dayOf, parseTime } from '@/domain/dates/dates';
import type { Schedule } from '@/domain/records/schedule';
import { findShiftNews, type ShiftNews } from '@/domain/schedules/shiftNews';
import { removeDuplicates } from '@/domain/utils/collections';
import { readParts, readRecord } from '../companies/records';
import { giveNotice } from '../outgoing/notices';
import { isKey } from '../shared/callers';
import { fewAtOnce } from '../shared/turns';
import { membersAmong } from './readers';
import { describeNews } from './shiftTexts';

/** Tells people which shifts of their own a change of plans gives them, changes or takes away, as far as they are to come. */
export async function noticeSchedule(pin: string, before: Schedule | null, after: Schedule | null): Promise<void> {
  // What an edit splits off is told with the change of the schedule that it comes from.
  const edited = before ?? (after?.splitFrom ? null : after);
  if (!edited) return;
  const parts = before ? Object.values(await readParts(pin, before.id)) : [];
  const isOfThisEdit = ({ basedOn }: Schedule) => basedOn === before?.updatedAt;
  const made = [after ?? [], parts.filter(isOfThisEdit)].flat();
  // On some days an earlier edit may have put another one beside it.
  const others = parts.filter((part) => !isOfThisEdit(part));
  const news = findShiftNews([before ?? [], others].flat(), [...made, ...others], todayOf(edited));
  if (news.length === 0) return;

  const people = news.flatMap((group) => group.people);
  const members = new Set(await membersAmong(pin, people, made[0]?.submittedBy));
  const jobs = await readJobNames(pin, news);
  const notices = new Map<string, { notice: Parameters<typeof giveNotice>[1]; readers: string[] }>();
  for (const group of news) {
    const notice = { company: pin, ...describeNews(group, jobs), data: dataOf(group) };
    const text = JSON.stringify(notice);
    const { readers } = notices.get(text) ?? { readers: [] };
    notices.set(text, { notice, readers: [...readers, ...group.people.filter((uid) => members.has(uid))] });
  }
  for (const { notice, readers } of notices.values()) {
    await giveNotice(`sched-${edited.id}-${after?.updatedAt ?? 'all'}-${readers[0]}`, notice, readers);
  }
}

async function readJobNames(pin: string, news: readonly ShiftNews[]): Promise<Map<string, string>> {
  const shown = news.flatMap(({ gained, changed, retasked }) =>
    [gained, changed, retasked].flatMap((s) => [...s.keys()]),
  );
  const ids = removeDuplicates(shown.map(({ jobId }) => jobId)).filter(isKey);
  const names = await fewAtOnce(ids, (id) => readRecord<string>(`Jobs/${pin}/${id}/name`));
  return new Map(ids.map((id, index) => [id, names[index] ?? '']));
}

/** Opens the first shift that they have now, or the day of the first one that is gone. */
function dataOf({ gained, changed, retasked, lost }: ShiftNews) {
  const isNew = [changed, retasked, lost].every(({ size }) => size === 0);
  const type = isNew ? LinkMessageTypes.scheduleCreated : LinkMessageTypes.scheduleUpdated;
  const standing = [gained, changed, retasked].flatMap((shifts) => [...shifts]);
  const [first] = (standing.length > 0 ? standing : [...lost]).toSorted(([, [a = '']], [, [b = '']]) =>
    a < b ? -1 : 1,
  );
  const [schedule, [date] = []] = first ?? [];
  return { type, date, ...(standing.length > 0 && { scheduleId: schedule?.id }) };
}

/** By the clock of whoever made the schedule. */
function todayOf({ startTime }: Schedule): string {
  const time = parseTime(startTime);
  return time ? dayOf({ ...time, ms: Date.now() }) : new Date().toISOString().slice(0, 10);
}
