import type { DateRange } from '../records/dateRange';
import type { Schedule } from '../records/schedule';
import { deepEqual } from '../utils/collections';
import { applyScheduleChanges } from './changes';
import { getScheduleDates } from './scheduleDates';

/** Days of shifts, by the schedule as it stands on them. */
export type Shifts = Map<Schedule, string[]>;

/** What a change of plans does to the shifts of one person. */
export interface ShiftNews {
  /** Beside those that they had. */
  gained: Shifts;
  /** As they are now: at another time or place. */
  changed: Shifts;
  /** Only their tasks are others. */
  retasked: Shifts;
  lost: Shifts;
  /** What else they work on days on which something was gained or changed. */
  beside: Shifts;
  /** All that they work from now on, at least between the first and the last day that have changed. */
  plan: ReadonlyMap<string, readonly Schedule[]>;
}

interface Plans {
  before: readonly Schedule[];
  after: readonly Schedule[];
  /** Earlier days do not count. */
  since: string;
}

/** Compares shifts person by person, for whoever works on a day that has changed for somebody. */
export function comparePlans({ before, after, since }: Plans): {
  people: string[];
  /** The first and the last day that have changed. */
  range: DateRange;
  /** `others` are the plans by which these people work on days of the range, too. */
  newsBeside: (others: readonly Schedule[]) => (uid: string) => ShiftNews;
} {
  const describe = createDescriber();
  const layOut = (schedules: readonly Schedule[], counts: (day: string) => boolean) =>
    schedules.flatMap((schedule) => findStretches(schedule, counts, describe));
  const isToCome = (day: string) => day >= since;
  const [old, current] = [layOut(before, isToCome), layOut(after, isToCome)];
  const days = findChangedDays(old, current);
  const inOrder = [...days].toSorted();
  const [start, end] = [inOrder[0] ?? '', inOrder.at(-1) ?? ''];
  const keepChanged = (stretches: readonly Stretch[]) =>
    stretches.map((stretch) => ({ ...stretch, days: stretch.days.filter((day) => days.has(day)) }));
  const [was, is] = [keepChanged(old), keepChanged(current)];
  // Mostly all days have the same list.
  const lists = new Set([...was, ...is].flatMap((stretch) => (stretch.days.length > 0 ? stretch.people : [])));
  return {
    people: [...new Set([...lists].flatMap((people) => [...people]))],
    range: { start, end },
    newsBeside(others) {
      const beside = layOut(others, (day) => day >= start && day <= end);
      return (uid) => {
        const news = compare(shiftsOf(uid, was), shiftsOf(uid, is), shiftsOf(uid, beside));
        const plan = [...shiftsOf(uid, [...current, ...beside])];
        return { ...news, plan: new Map(plan.map(([day, shifts]) => [day, shifts.map(({ schedule }) => schedule)])) };
      };
    },
  };
}

/** Days on which a schedule is the same. Texts are read once, and stand as numbers from then on. */
interface Stretch {
  schedule: Schedule;
  days: readonly string[];
  people: ReadonlySet<string>;
  /** Time and place. */
  work: number;
  tasks: { number: number; people: readonly string[] }[];
  all: number;
}

type Describe = (schedule: Schedule, days: readonly string[]) => Stretch;

function findStretches(schedule: Schedule, counts: (day: string) => boolean, describe: Describe): Stretch[] {
  const days = getScheduleDates(schedule).filter(counts);
  const hasOwn = (day: string) => Boolean(schedule.changes?.[day]);
  const plain = days.filter((day) => !hasOwn(day));
  const single = days.filter(hasOwn).map((day) => describe(applyScheduleChanges(schedule, day), [day]));
  return [describe(schedule, plain), ...single];
}

function createDescriber(): Describe {
  const numbers = new Map<string, number>();
  const numberOf = (text: string) => {
    const number = numbers.get(text) ?? numbers.size;
    numbers.set(text, number);
    return number;
  };
  const readPeople = (employeeIds: Schedule['employeeIds']) => {
    const people = new Set(Object.values(employeeIds ?? {}));
    // Hundreds of long names would make a text of which each copy is slow to find.
    return { people, list: numberOf([...people].map(numberOf).join()) };
  };
  const readTasks = (instructions: Schedule['instructions']) => {
    const tasks = Object.values(instructions ?? {}).map(({ id, text, media, assignedEmployees }) => {
      const pictures = [media ?? []].flat().map((picture) => picture.id);
      const people = Object.values(assignedEmployees ?? {});
      return { number: numberOf(JSON.stringify([id, text, pictures, people.length > 0])), people };
    });
    return { tasks, toDo: numberOf(JSON.stringify(tasks)) };
  };
  // Days with changes of their own mostly have the people and tasks of their series.
  const peopleOf = keep(readPeople);
  const tasksOf = keep(readTasks);
  return (schedule, days) => {
    const { people, list } = peopleOf(schedule.employeeIds);
    const { tasks, toDo } = tasksOf(schedule.instructions);
    const work = numberOf(JSON.stringify(workOf(schedule)));
    return { schedule, days, people, work, tasks, all: numberOf([list, work, toDo].join()) };
  };
}

function keep<Source, Result>(read: (source: Source) => Result): (source: Source) => Result {
  const results = new Map<Source, Result>();
  return (source) => {
    const result = results.get(source) ?? read(source);
    results.set(source, result);
    return result;
  };
}

const workOf = ({ startHourMin, endHourMin, jobId, address }: Schedule) => [
  startHourMin,
  endHourMin ?? null,
  jobId || '',
  address || '',
];

/** Marks change none, and most edits only some. */
function findChangedDays(before: readonly Stretch[], after: readonly Stretch[]): Set<string> {
  const [old, current] = [contentsByDay(before), contentsByDay(after)];
  return new Set([...old.keys(), ...current.keys()].filter((day) => old.get(day) !== current.get(day)));
}

function contentsByDay(stretches: readonly Stretch[]): Map<string, string> {
  const contents = new Map<string, string>();
  for (const { days, all } of stretches) {
    for (const day of days) contents.set(day, `${contents.get(day) ?? ''} ${all}`);
  }
  return contents;
}

interface Shift {
  schedule: Schedule;
  work: number;
  content: string;
}

function shiftsOf(uid: string, stretches: readonly Stretch[]): Map<string, Shift[]> {
  const shifts = new Map<string, Shift[]>();
  for (const { schedule, days, people, work, tasks } of stretches) {
    if (!people.has(uid)) continue;
    // A task that is given to others is none of theirs.
    const own = tasks.filter((task) => task.people.length === 0 || task.people.includes(uid));
    const shift = { schedule, work, content: [work, ...own.map(({ number }) => number)].join() };
    for (const day of days) add(shifts, day, shift);
  }
  return shifts;
}

type ByDay = ReadonlyMap<string, Shift[]>;

function compare(before: ByDay, after: ByDay, beside: ByDay): Omit<ShiftNews, 'plan'> {
  const news = { gained: new Map(), changed: new Map(), retasked: new Map(), lost: new Map(), beside: new Map() };
  for (const day of [...new Set([...before.keys(), ...after.keys()])].toSorted()) {
    const [old = [], current = [], others = []] = [before, after, beside].map((shifts) => shifts.get(day));
    const fresh = without(current, old);
    const staying = [...current.filter((shift) => !fresh.includes(shift)), ...others];
    const gone = without(old, staying);
    const isRetasked = ({ work }: Shift) => gone.some((shift) => shift.work === work);
    for (const shift of fresh) {
      add(gone.length === 0 ? news.gained : isRetasked(shift) ? news.retasked : news.changed, shift.schedule, day);
    }
    if (fresh.length === 0) {
      // A lost shift is known by its start: what else begins then stands in its place.
      const isReplaced = gone.some((shift) => staying.some((other) => isAtSameTime(shift.schedule, other.schedule)));
      for (const { schedule } of isReplaced ? staying : gone) add(isReplaced ? news.changed : news.lost, schedule, day);
    } else if (!fresh.every(isRetasked)) for (const { schedule } of staying) add(news.beside, schedule, day);
  }
  return news;
}

const isAtSameTime = (one: Schedule, other: Schedule) => one.startHourMin === other.startHourMin;

export const isSameWork = (one: Schedule, other: Schedule) => deepEqual(workOf(one), workOf(other));

const without = (shifts: readonly Shift[], others: readonly Shift[]) =>
  shifts.filter(({ content }) => !others.some((other) => other.content === content));

function add<Key, Item>(lists: Map<Key, Item[]>, key: Key, item: Item): void {
  const list = lists.get(key);
  if (list) list.push(item);
  else lists.set(key, [item]);
}
