import type { Caller, Claims } from '../contracts';
import { createLimit, createTally, type Tally } from '../limits';
import type { Disk } from '../disk';
import type { Room } from '../room';

// Anybody can sign up, and both databases live in memory. A clock-in has about 5 kB, so a day of 200 people in one office
// takes some 20 MB.

const KILOBYTE = 1024;
const MEGABYTE = 1024 * KILOBYTE;
const DAY = 24 * 60;

/** What a day allows, in bytes: to an account, to one that has not proven its address, and to a network address. */
interface Shares {
  account: number;
  unproven: number;
  address: number;
  used: Tally;
}

const records: Shares = {
  account: 32 * MEGABYTE,
  unproven: 16 * MEGABYTE,
  address: 128 * MEGABYTE,
  used: createTally(DAY),
};
const files: Shares = {
  account: 2048 * MEGABYTE,
  // Most crews never confirm theirs, and a film has up to 200 MB.
  unproven: 2048 * MEGABYTE,
  address: 8192 * MEGABYTE,
  used: createTally(DAY),
};
/** Beside the others, for what must go on when the server is full: to delete, to lay somebody off, to mark as read. */
const marks: Shares = { account: MEGABYTE, unproven: MEGABYTE, address: 8 * MEGABYTE, used: createTally(DAY) };

const LARGEST_MARK = KILOBYTE;
/** Those of strangers may take as much room again as all else that they store. */
const FULL_FOR_MARKS = 2;
const NEARLY_FULL = { from: 0.8, largest: 16 * KILOBYTE };
/** From here on there is room for clock events only. */
const LAST = 0.98;
/**
 * In megabytes: while the disk has less left, it takes nothing more from strangers, from anybody, and not even clock events. Only
 * deletions and marks go on as long as a commit fits.
 */
const KEPT_FREE = { strangers: 160, others: 96, clockEvents: 64, commits: 8 };
const REFUSED = {
  strangers: 'nothing new from accounts of no company that works here',
  others: 'only clock events',
  clockEvents: 'nothing new',
};
const warnings = createLimit(1, 60);
/** What an account or network has waiting counts so many times, so that it leaves some of the disk to whoever comes next. */
const WAITING = 4;
/** Of the room that is left to all strangers, so that those who fill it leave some to whoever comes next. */
const SHARE_OF_STRANGER = { forClockEvents: 0.5, otherwise: 0.25 };

export const QUOTA_USED = 'This account has stored as much as a day allows.';
const SERVER_FULL = 'The server has no room for more.';

const known = new Map<string, { isProven: boolean; address: string | undefined }>();

/** To be told of whoever signs in to a connection. This machine itself has no address. */
export function noteCaller({ sub, email_verified: isProven = false }: Claims, address: string | undefined): void {
  known.set(sub, { isProven, address });
}

/** From where an account has called last. */
export const networkAddressOf = (account: string) => known.get(account)?.address;

/** From 1 on, there is no room for anything more of an account or company. */
const fullnessFor = (holder: string, room: Room) =>
  Math.max(room.fullness, room.trusted.has(holder) ? 0 : room.strangers.fullness);

/** Whether nobody new can sign up. Records of strangers keep nobody out: it may be somebody whom a company at work has invited. */
export const isFullForAccounts = (room: Room) =>
  room.fullness >= 1 || room.accounts.fullness >= 1 || isShort(room, 'others');

/** What somebody's write adds to the databases, in bytes. */
export interface Growth {
  bytes: number;
  /** Of the records that it changes, as they were and as they will be: an event holds both on the disk until it is handled. */
  before: number;
  after: number;
  isClocked?: boolean;
}

/** Counts what somebody adds to the databases; a text says why it is refused. */
export function refuseRecords(caller: Caller, growth: Growth, room: Room): string | undefined {
  if (caller === null || caller === 'admin') return undefined;
  const refusal = refuseForDisk(caller.sub, growth, room) ?? refuseForMemory(caller.sub, growth, room);
  if (!refusal) room.disk.expect(sizeOf(growth));
  return refusal;
}

const sizeOf = ({ bytes, before, after }: Growth) => bytes + before + after;

function refuseForMemory(account: string, { bytes, isClocked = false }: Growth, room: Room): string | undefined {
  if (bytes === 0) return undefined;
  const fullness = fullnessFor(account, room);
  if (fullness >= NEARLY_FULL.from && bytes > NEARLY_FULL.largest) return SERVER_FULL;
  const isFull = fullness >= (isClocked ? 1 : LAST);
  const isMark = bytes <= LARGEST_MARK && (room.trusted.has(account) || fullness < FULL_FOR_MARKS);
  if (isFull && !(isMark && spend(marks, account, bytes))) return SERVER_FULL;
  return isFull || spend(records, account, bytes, mostFor(account, room, isClocked)) ? undefined : QUOTA_USED;
}

function refuseForDisk(account: string, growth: Growth, room: Room): string | undefined {
  const { disk, trusted } = room;
  const { bytes, after, isClocked } = growth;
  if (disk.leftForLog - sizeOf(growth) < KEPT_FREE.commits * MEGABYTE) return SERVER_FULL;
  const kept = !trusted.has(account) ? 'strangers' : isClocked ? 'clockEvents' : 'others';
  const left = disk.left - WAITING * (waitingFor(account, disk) + sizeOf(growth));
  if (left >= KEPT_FREE[kept] * MEGABYTE) return undefined;
  if (isShort(room, kept) && warnings.use(kept)) {
    console.warn(`The disk is almost full: the server stores ${REFUSED[kept]} until ${KEPT_FREE[kept]} MB are free.`);
  }
  // The event of a deletion takes no more than the place of what has gone.
  return bytes <= LARGEST_MARK && spend(marks, account, bytes + 2 * after) ? undefined : SERVER_FULL;
}

/** How many bytes of events wait on the disk because of an account, or of others at its network address. */
function waitingFor(account: string, { waiting }: Disk): number {
  const address = networkAddressOf(account);
  let sum = 0;
  for (const [other, bytes] of waiting) {
    if (other === account || (address && networkAddressOf(other) === address)) sum += bytes;
  }
  return sum;
}

/** On a small machine nobody may fill a large part of it either. */
function mostFor(account: string, { size, strangers, trusted }: Room, isClocked: boolean): number {
  if (trusted.has(account)) return size / 10;
  const share = isClocked ? SHARE_OF_STRANGER.forClockEvents : SHARE_OF_STRANGER.otherwise;
  return Math.min(size / 10, strangers.size * (1 - strangers.fullness) * share);
}

/** Whether a day still has room for a file. It counts only as it arrives: on a weak line a film begins anew several times. */
export const mayUpload = (caller: Caller, bytes: number) =>
  caller === null || caller === 'admin' || hasRoom(files, caller.sub, bytes);

/** Counts what has arrived of a file; false when it is more than a day allows. */
export const takeUpload = (caller: Caller, bytes: number) =>
  caller === null || caller === 'admin' || spend(files, caller.sub, bytes);

/** Counts what the server itself has added for a company, whose id is that of its owner's account. */
export function charge(owner: string, measure: () => number): void {
  if (known.has(owner)) book(records, owner, Math.max(0, measure()));
}

/** Whether records need what room is left: nothing is to be kept that can be worked out again. */
export const isNearlyFull = (holder: string, room: Room) =>
  fullnessFor(holder, room) >= NEARLY_FULL.from || isShort(room, room.trusted.has(holder) ? 'others' : 'strangers');

/** Whether nothing more should be worked out for a company now. */
export const isUsedUp = (owner: string, room: Room) =>
  fullnessFor(owner, room) >= 1 ||
  records.used.of(owner) >= shareOf(records, owner) ||
  (!room.trusted.has(owner) && isShort(room, 'others'));

const isShort = ({ disk }: Room, kept: keyof typeof KEPT_FREE) => disk.left < KEPT_FREE[kept] * MEGABYTE;

const shareOf = (shares: Shares, account: string) => (known.get(account)?.isProven ? shares.account : shares.unproven);

function hasRoom(shares: Shares, account: string, bytes: number, most = Infinity): boolean {
  const { address = '' } = known.get(account) ?? {};
  const fits = (key: string, share: number) => shares.used.of(key) + bytes <= Math.min(share, most);
  return fits(account, shareOf(shares, account)) && (!address || fits(address, shares.address));
}

function spend(shares: Shares, account: string, bytes: number, most?: number): boolean {
  const isAllowed = hasRoom(shares, account, bytes, most);
  if (isAllowed) book(shares, account, bytes);
  return isAllowed;
}

function book({ used }: Shares, account: string, bytes: number): void {
  const { address } = known.get(account) ?? {};
  used.add(account, bytes);
  if (address) used.add(address, bytes);
}
