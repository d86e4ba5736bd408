import { randomBytes } from 'node:crypto';
import { existsSync, rmSync, statfsSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

/** How much the disk with the data has left, in bytes, without what is on its way there. */
export interface Disk {
  /** For records and their events: pages of the database that are free again count as well. */
  readonly left: number;
  /** For the log, through which every commit goes. */
  readonly leftForLog: number;
  /** To be told of what the next commit writes. */
  expect(bytes: number): void;
  /** To be told of each event that waits; it is gone with 0 bytes. */
  noteEvent(id: number, bytes: number, writer?: string): void;
  /** What waits, by the account that has caused it. */
  readonly waiting: ReadonlyMap<string, number>;
}

interface FollowedDisk extends Disk {
  /** To be called before each commit: it needs some room. */
  check(): void;
  /** To be told after each commit how many bytes of the database hold nothing. */
  committed(unused: number): void;
  /** The folder may go from now on. */
  close(): void;
}

const MEGABYTE = 1024 * 1024;
/** With less than this, a commit may fail, which ends the server. */
const FULL = 16 * MEGABYTE;
const RESERVE = 32 * MEGABYTE;
const PLENTY = 256 * MEGABYTE;
/** In ms. Other programs write, too. */
const STAYS_TRUE = 100;

/**
 * Other programs may fill the disk, too. So a file takes some of it while there is plenty, which a full disk gets back: enough to
 * start, to read, to delete, and to remove what strangers have stored.
 */
export function openDisk(folder: string): FollowedDisk {
  const reserve = join(folder, 'reserve');
  let isKept = existsSync(reserve);
  const events = new Map<number, { bytes: number; writer: string }>();
  const waiting = new Map<string, number>();
  let [unused, expected] = [0, 0];
  let measured = { at: -Infinity, free: 0 };

  function measure(): number {
    const { bavail, bsize } = statfsSync(folder);
    measured = { at: performance.now(), free: bavail * bsize };
    return measured.free;
  }

  function check(): void {
    const free = measure();
    if (isKept ? free >= FULL : free < PLENTY) return;
    if (isKept) {
      rmSync(reserve, { force: true });
      tell();
      // A disk that compresses would keep nothing for zeros.
    } else writeFileSync(reserve, Buffer.alloc(RESERVE, randomBytes(MEGABYTE)), { mode: 0o600 });
    isKept = !isKept;
    measure();
  }

  const tell = () =>
    console.warn(
      `The disk with the data folder ${folder} is full: until there is room again, people may only be able to read and delete.`,
    );

  function free(): number {
    if (performance.now() - measured.at > STAYS_TRUE) check();
    return measured.free - expected;
  }

  function count(writer: string, bytes: number): void {
    const sum = (waiting.get(writer) ?? 0) + bytes;
    if (sum > 0) waiting.set(writer, sum);
    else waiting.delete(writer);
  }

  // Another start has given it up before.
  if (!isKept && measure() < FULL + RESERVE) tell();
  check();

  return {
    get left() {
      return free() + unused;
    },
    get leftForLog() {
      return free();
    },
    expect: (bytes) => void (expected += bytes),
    check,
    committed(bytes) {
      [unused, expected] = [bytes, 0];
      measured.at = -Infinity;
    },
    close: () => void (measured.at = Infinity),
    waiting,
    noteEvent(id, bytes, writer = '') {
      const known = events.get(id);
      if (known) count(known.writer, -known.bytes);
      events.delete(id);
      if (bytes === 0) return;
      const event = { bytes, writer: known?.writer ?? writer };
      events.set(id, event);
      count(event.writer, bytes);
    },
  };
}
