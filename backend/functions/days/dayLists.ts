import type { Reference } from 'firebase-admin/database';
import { createQueue } from '@/domain/utils/queue';
import { createPlaces } from '@/domain/utils/rota';
import { database } from '../shared/firebase';
import { fieldsOf } from '../shared/input';
import { fewAtOnce } from '../shared/turns';
import { readRecord } from '../companies/records';

/** Days come from records that members write, and stand in paths here. */
export const isDay = (text: string) => /^\d{4}-\d{2}-\d{2}$/.test(text);

export const companyStands = async (pin: string) => (await readRecord(`Companies/${pin}/owner`)) !== null;

/** A list of record ids on one day, as "{day}/job/{jobId}". */
export type Place = string;

/** Only where two versions of a record differ can its lists be wrong. */
export function changedPlaces(before: readonly Place[], after: readonly Place[]): Place[] {
  const [old, current] = [new Set(before), new Set(after)];
  return [...before.filter((place) => !current.has(place)), ...after.filter((place) => !old.has(place))];
}

/** Puts a record into the lists where it belongs and takes it out of the others. Tells whether something was wrong. */
export async function correctLists(
  pin: string,
  id: string,
  places: readonly Place[],
  belongs: readonly Place[],
): Promise<boolean> {
  const wanted = new Set(belongs);
  const corrected = await fewAtOnce([...groupPlaces(places)], ([group, some]) => {
    const correct = () => alone(pin, dayOfPlace(group), () => correctGroup(pin, id, group, some, wanted));
    return some.length > 1 ? oneByOne(pin, correct) : correct();
  });
  const days = new Set(places.map(dayOfPlace));
  const used = new Set(belongs.map(dayOfPlace));
  const dated = await fewAtOnce([...days], (day) => correctDate(pin, day, used.has(day)));
  return corrected.includes(true) || dated.includes(true);
}

/** A day's record carries its date, by which it is found, and goes when it holds nothing else. */
export function correctDate(pin: string, day: string, isUsed: boolean): Promise<boolean> {
  return alone(pin, day, () => setDate(database.ref(`RecordedDates/${pin}/${day}`), day, isUsed));
}

async function setDate(place: Reference, day: string, isUsed: boolean): Promise<boolean> {
  if (isUsed) {
    if ((await place.child('date').get()).exists()) return false;
    await place.child('date').set(day);
    return true;
  }
  const some = await place.orderByKey().limitToFirst(2).get();
  if (!some.hasChild('date') || some.numChildren() > 1) return false;
  const { committed } = await place.transaction((record: object | null) => {
    const isEmpty = Object.keys(record ?? {}).every((field) => field === 'date');
    return isEmpty ? null : undefined;
  });
  return committed;
}

const queue = createQueue();

/** The SDK gives up a transaction beside which the same process reads or writes, so a day is corrected in one place at a time. */
export const alone = <Result>(pin: string, day: string, correct: () => Promise<Result>): Promise<Result> =>
  queue(`${pin}/${day}`, correct);

/** Several large groups in one turn of the event loop would add up. */
const oneByOne = createPlaces(1);

/** By what stands before the last key: a schedule may have hundreds of people on each of its days. */
function groupPlaces(places: readonly Place[]): Map<string, Place[]> {
  const groups = new Map<string, Place[]>();
  for (const place of places) {
    const group = place.slice(0, place.lastIndexOf('/'));
    const others = groups.get(group);
    if (others) others.push(place);
    else groups.set(group, [place]);
  }
  return groups;
}

const dayOfPlace = (place: Place) => place.split('/', 1)[0] ?? '';

/** In ids. The SDK needs milliseconds to compare more than that, in which nobody else is served. */
const LARGEST_GROUP = 1000;

async function correctGroup(
  pin: string,
  id: string,
  group: string,
  places: readonly Place[],
  wanted: ReadonlySet<Place>,
): Promise<boolean> {
  const path = `RecordedDates/${pin}/${group}`;
  const keyOf = (place: Place) => place.slice(group.length + 1);
  const [first = ''] = places;
  const stored =
    places.length > 1
      ? fieldsOf(await readRecord(path))
      : { [keyOf(first)]: await readRecord(`${path}/${keyOf(first)}`) };
  const wrong = places.filter((place) => idsIn(stored[keyOf(place)]).includes(id) !== wanted.has(place));
  const correct = (place: Place, list: unknown) => {
    const others = idsIn(list).filter((other) => other !== id);
    return wanted.has(place) ? [...others, id] : others;
  };
  // Others change the same lists, so only the one entry of each may.
  if (wrong.length > 1 && Object.values(stored).flatMap(idsIn).length <= LARGEST_GROUP) {
    await database.ref(path).transaction((lists: unknown) => {
      const current = fieldsOf(lists);
      return {
        ...current,
        ...Object.fromEntries(wrong.map((place) => [keyOf(place), correct(place, current[keyOf(place)])])),
      };
    });
  } else {
    for (const place of wrong) {
      await database.ref(`RecordedDates/${pin}/${place}`).transaction((list: unknown) => correct(place, list));
    }
  }
  return wrong.length > 0;
}

function idsIn(stored: unknown): string[] {
  return Object.values(stored ?? {}).map(String);
}
