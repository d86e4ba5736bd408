import type { Schedule } from '../records/schedule';
import { arrayDiff } from '../utils/collections';
import { applyScheduleChanges } from './changes';
import { getScheduleDates } from './scheduleDates';

/** Days of shifts, by the schedule as it stands on them. */
export type Shifts = Map<Schedule, string[]>;

/** What a change of plans does to the shifts of some people, for whom it is all the same. */
export interface ShiftNews {
  people: string[];
  /** Beside those that they had. */
  gained: Shifts;
  /** As they are now: at another time or place. */
  changed: Shifts;
  /** Only their tasks are others. */
  retasked: Shifts;
  lost: Shifts;
}

/** Compares the shifts of each person from a day on. Whoever keeps theirs as they were is left out. */
export function findShiftNews(before: readonly Schedule[], after: readonly Schedule[], since: string): ShiftNews[] {
  const numberOf = createNumbers();
  const people = new Map<string, Record<'before' | 'after', Own[]>>();
  for (const [version, schedules] of [['before', before] as const, ['after', after] as const]) {
    for (const stretch of schedules.flatMap((schedule) => layOut(schedule, since, numberOf))) {
      for (const uid of new Set(Object.values(stretch.schedule.employeeIds ?? {}))) {
        const own = people.get(uid) ?? { before: [], after: [] };
        people.set(uid, own);
        own[version].push({ ...stretch, content: contentFor(uid, stretch) });
      }
    }
  }
  // Long series are compared once for all who share them.
  const groups = new Map<string, ShiftNews>();
  for (const [uid, own] of people) {
    const key = JSON.stringify(
      [own.before, own.after].map((list) => list.map(({ number, content }) => [number, content])),
    );
    const group = groups.get(key);
    if (group) group.people.push(uid);
    else groups.set(key, { people: [uid], ...compare(own.before, own.after) });
  }
  return [...groups.values()].filter(({ gained, changed, retasked, lost }) =>
    [gained, changed, retasked, lost].some(({ size }) => size > 0),
  );
}

/** Days on which a schedule is the same. Texts are compared once, and stand as numbers from then on. */
interface Stretch {
  number: number;
  schedule: Schedule;
  days: readonly string[];
  /** Time and place. */
  work: number;
  tasks: { number: number; people: readonly string[] }[];
}

type Own = Stretch & { content: string };

function layOut(schedule: Schedule, since: string, numberOf: (text: string) => number): Stretch[] {
  const days = getScheduleDates(schedule).filter((day) => day >= since);
  const stretch = (shown: Schedule, on: readonly string[]): Stretch => {
    const { startHourMin, endHourMin, jobId, address, instructions } = shown;
    const tasks = Object.values(instructions ?? {}).map(({ id, text, media, assignedEmployees }) => {
      const pictures = [media ?? []].flat().map((picture) => picture.id);
      const people = Object.values(assignedEmployees ?? {});
      return { number: numberOf(JSON.stringify([id, text, pictures, people.length > 0])), people };
    });
    const work = numberOf(JSON.stringify([startHourMin, endHourMin ?? null, jobId || '', address || '']));
    return { number: numberOf(JSON.stringify(on)), schedule: shown, days: on, work, tasks };
  };
  const isOwn = (day: string) => Boolean(schedule.changes?.[day]);
  const plain = days.filter((day) => !isOwn(day));
  const single = days.filter(isOwn).map((day) => stretch(applyScheduleChanges(schedule, day), [day]));
  return plain.length > 0 ? [stretch(schedule, plain), ...single] : single;
}

/** A task that is given to others is none of theirs. */
function contentFor(uid: string, { work, tasks }: Stretch): string {
  const own = tasks.filter(({ people }) => people.length === 0 || people.includes(uid));
  return [work, ...own.map(({ number }) => number)].join();
}

function compare(before: readonly Own[], after: readonly Own[]): Omit<ShiftNews, 'people'> {
  const news = { gained: new Map(), changed: new Map(), retasked: new Map(), lost: new Map() };
  const [old, current] = [byDay(before), byDay(after)];
  for (const day of [...new Set([...old.keys(), ...current.keys()])].toSorted()) {
    const gone = arrayDiff(old.get(day), current.get(day), contentOf);
    const fresh = arrayDiff(current.get(day), old.get(day), contentOf);
    if (fresh.length === 0) for (const { schedule } of gone) add(news.lost, schedule, day);
    for (const { schedule, work } of fresh) {
      const isSameWork = gone.some((other) => other.work === work);
      add(gone.length === 0 ? news.gained : isSameWork ? news.retasked : news.changed, schedule, day);
    }
  }
  return news;
}

const contentOf = ({ content }: Own) => content;

function byDay(list: readonly Own[]): Map<string, Own[]> {
  const days = new Map<string, Own[]>();
  for (const own of list) for (const day of own.days) add(days, day, own);
  return days;
}

function add<Key, Item>(lists: Map<Key, Item[]>, key: Key, item: Item): void {
  const list = lists.get(key);
  if (list) list.push(item);
  else lists.set(key, [item]);
}

function createNumbers(): (text: string) => number {
  const numbers = new Map<string, number>();
  return (text) => {
    const number = numbers.get(text) ?? numbers.size;
    numbers.set(text, number);
    return number;
  };
}
