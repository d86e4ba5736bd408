import type { Claims } from '../contracts';
import type { Disk } from '../disk';
import type { Room } from '../room';
import { charge, isUsedUp, mayUpload, noteCaller, refuseRecords, takeUpload } from './quotas';
import { claimsOf } from '../testing/claims';

const MEGABYTE = 1024 * 1024;
/** Everybody works in a company here, unless `ofStrangers` tells how full the room of all others is. */
function room(fullness = 0, size = 4096 * MEGABYTE, ofStrangers?: number): Room {
  const strangers = { size: size / 5, fullness: ofStrangers ?? 1 };
  const trusted = ofStrangers === undefined ? everybody : new Set<string>();
  const accounts = { size: size / 10, fullness: 0 };
  return { fullness, size, strangers, accounts, trusted, trust: () => undefined, count: () => undefined, disk: disk() };
}

function disk(megabytes = 100_000): Disk {
  const left = megabytes * MEGABYTE;
  return { left, leftForLog: left, expect: () => undefined, noteEvent: () => undefined, waiting: new Map() };
}

/** Stores something new. */
const store = (person: Claims, bytes: number, where = room(), isClocked = false) =>
  refuseRecords(person, { bytes, before: 0, after: 0, isClocked }, where);

let people = 0;
const everybody = new Set<string>();
function arrive(address: string | undefined, isProven = true): Claims {
  const sub = `person${++people}`;
  everybody.add(sub);
  const claims = claimsOf(sub);
  noteCaller({ ...claims, email_verified: isProven }, address);
  return claims;
}

/** How many megabytes somebody can store, one by one. */
function fill(person: Claims, where = room()): number {
  let stored = 0;
  while (stored < 1000 && !store(person, MEGABYTE, where)) stored++;
  return stored;
}

test('a day allows less to whoever has proven no address, and to all accounts of a network address together', () => {
  expect([fill(arrive('one')), fill(arrive('two', false))]).toEqual([32, 16]);
  expect(Array.from({ length: 30 }, () => fill(arrive('three'))).reduce((sum, stored) => sum + stored)).toBe(128);
  const office = Array.from({ length: 200 }, () => arrive('office', false));
  expect(office.filter((person) => store(person, MEGABYTE / 2))).toEqual([]);
  expect(fill(arrive('small machine'), room(0, 100 * MEGABYTE))).toBe(10);
});

test('files count as they arrive, also those that arrive at once', () => {
  const person = arrive('films', false);
  const film = 200 * MEGABYTE;
  const begun = Array.from({ length: 20 }, () => mayUpload(person, film));
  expect(begun).not.toContain(false);
  expect(begun.filter(() => takeUpload(person, film))).toHaveLength(10);
  expect([mayUpload(person, film), mayUpload(person, MEGABYTE)]).toEqual([false, true]);
});

test('what the server writes for a company counts as stored by its owner', () => {
  const owner = arrive('four', false);
  charge(owner.sub, () => 15 * MEGABYTE);
  expect([isUsedUp(owner.sub, room()), fill(owner)]).toEqual([false, 1]);
  charge(owner.sub, () => MEGABYTE);
  expect(isUsedUp(owner.sub, room())).toBe(true);
  expect(isUsedUp(arrive('five').sub, room(0, MEGABYTE, 1))).toBe(true);
});

test.each([
  ['large', MEGABYTE, 0.8],
  ['a job', 6000, 0.98],
  ['a clock-in', 6000, 1, true],
  ['a mark of deletion', 300, Infinity],
  ['a deletion', 0, Infinity],
])('a write is refused from its fullness on: %s', (_, bytes, limit, isClocked = false) => {
  const person = arrive(undefined);
  for (const fullness of [0.7, 0.8, 0.97, 0.99, 1, 1.5]) {
    for (const where of [room(fullness), room(0, undefined, fullness)]) {
      expect(store(person, bytes, where, isClocked) !== undefined).toBe(fullness >= limit);
    }
  }
});

test('strangers leave some of their room to the next, and more of it to clock events', () => {
  const where = room(0, 400 * MEGABYTE, 0.5);
  const stranger = arrive('household');
  expect(fill(stranger, where)).toBe(10);
  expect(store(stranger, MEGABYTE, where, true)).toBeUndefined();
  expect(fill(arrive('household'), where)).toBe(0);
  expect(fill(arrive('next'), where)).toBe(10);
});

test.each<[string, bytes: number, before: number, after: number, from: number[], isClocked?: boolean]>([
  ['a job', 6000, 0, 6000, [96, 160]],
  ['a clock-in', 6000, 0, 6000, [64, 160], true],
  ['another letter in a large job', 100, MEGABYTE, MEGABYTE, [104, 168]],
  ['a mark of deletion', 300, 1000, 1300, [8, 8]],
  ['a deletion', 0, MEGABYTE, 0, [9, 9]],
])(
  '%s is taken while the disk has enough left, and strangers leave more of it',
  (_, bytes, before, after, from, isClocked) => {
    for (const [index, ofStrangers] of [undefined, 0].entries()) {
      const growth = { bytes, before, after, isClocked };
      const taken = [7, 8.5, 9.5, 63, 65, 95, 97, 105, 159, 161, 170].filter(
        (left) => !refuseRecords(arrive(undefined), growth, { ...room(0, undefined, ofStrangers), disk: disk(left) }),
      );
      expect(Math.min(...taken)).toBeGreaterThanOrEqual(from[index] ?? 0);
      expect(Math.min(...taken)).toBeLessThan((from[index] ?? 0) + 3);
    }
  },
);

test('whoever has many events waiting leaves the rest of the disk to others', () => {
  const [mallory, neighbour, other] = [arrive('busy'), arrive('busy'), arrive('quiet')];
  const where = { ...room(), disk: { ...disk(296), waiting: new Map([[mallory.sub, 51 * MEGABYTE]]) } };
  expect([mallory, neighbour, other].map((person) => store(person, 2000, where) !== undefined)).toEqual([
    true,
    true,
    false,
  ]);
});
