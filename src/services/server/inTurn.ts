import { get, onValue, type Query, ref, update } from 'firebase/database';
import { deepEqual, removeDuplicates } from '@/domain/utils/collections';
import { isRefusedWrite } from '@/domain/utils/errors';
import { createQueue } from '@/domain/utils/queue';
import { deriveId } from '@/domain/workDays/derivedIds';
import { authentication } from '../firebase/auth';
import { database, readValue } from '../firebase/database';
import { serverTime } from '../firebase/serverTime';
import { showOwn, showWaiting } from '../listeners/arrivals';
import { withTimeLimit } from './withTimeLimit';

export interface Turn {
  /** Set when an earlier try of the same write got through: the `outcome` that it named. */
  arrived: string | undefined;
  /** Finds another write to the same subjects that got through: one that this device gave up waiting for. */
  recall(name: string): Recalled | undefined;
  /** One update at the root. It is refused when anybody has had a turn since this one began. */
  write(paths: Record<string, unknown>, outcome?: string): Promise<PastTurn | undefined>;
}

interface Recalled {
  outcome: string;
  turn: PastTurn | undefined;
}

/** A write that got through. By this its device notices when a backup from before it was restored. */
export interface PastTurn {
  place: string;
  count: number;
  writer: string;
  receipt: string;
}

interface Counter {
  count: number;
  /** Of the latest writes, by who made them and then by their count. Nobody writes those of others. */
  receipts?: Record<string, Record<string, string>>;
}

const RECEIPTS = 32;
const RECEIPT_LENGTH = 20;
const MOST_TRIES = 10;
const MOST_REFUSALS = 3;
/** Only admins write these: none of them may go before another. */
const SHARED = /\/(company|schedules)$/;

const queue = createQueue();

/**
 * Reads, decides and writes as if nobody else were there. The SDK sends an unanswered write again after a reconnect, however
 * old it is by then. So each write counts up the counters of its `subjects`, the rules refuse a count that is not the next,
 * and `work` then runs again on what is stored now. `name` is the same for all tries of one write, and for no other. Of the
 * `records` that `work` will read, those that are named here come in the same flight as the counters.
 */
export function inTurn<Result>(
  pin: string,
  subjects: readonly string[],
  name: string,
  work: (turn: Turn) => Promise<Result>,
  records: readonly (string | Query)[] = [],
): Promise<Result> {
  const places = removeDuplicates([...subjects]).map((subject) => `Turns/${pin}/${subject}`);
  // Reads show this device's unanswered writes, also those about to be refused: its own work goes one after the other.
  return queue(places, async () => {
    const { arrived, stop } = follow(records);
    try {
      return await run(places, name, work, arrived);
    } finally {
      stop();
      showWaiting();
    }
  });
}

/**
 * The SDK answers at once what is asked of followed places. It is never older than an answer that has arrived, so not older
 * than the counters, which a plain read that was sent before them could be.
 */
function follow(places: readonly (string | Query)[]) {
  const stops: (() => void)[] = [];
  const arrivals = places.map(
    (place) =>
      // Whether a place may be read is for the read itself to tell.
      new Promise<void>((resolve) => {
        stops.push(
          onValue(
            typeof place === 'string' ? ref(database(), place) : place,
            () => resolve(),
            () => resolve(),
          ),
        );
      }),
  );
  return { arrived: Promise.all(arrivals), stop: () => stops.forEach((stop) => stop()) };
}

/** Whether the server was set back to a time before a write that it had taken. Waits for as long as the answer takes. */
export async function isForgotten({ place, count, writer, receipt }: PastTurn): Promise<boolean> {
  const counter: Counter | null = (await get(ref(database(), place))).val();
  const isKept = findReceipts([counter], writer).some((kept) => kept?.startsWith(receipt));
  // Later writes take the places of old receipts.
  return !isKept && (counter?.count ?? 0) < count + RECEIPTS;
}

async function run<Result>(
  places: string[],
  name: string,
  work: (turn: Turn) => Promise<Result>,
  recordsArrived: Promise<unknown>,
): Promise<Result> {
  const read = () => Promise.all(places.map((place) => readValue<Counter>(place)));
  let [counters] = await Promise.all([read(), withTimeLimit(recordsArrived)]);
  let refusals = 0;
  for (let tries = 1; ; tries++) {
    try {
      // At last an admin no longer waits for a person who goes on writing. That may undo what came since it was read.
      return await work(takeTurn(places, counters, name, tries === MOST_TRIES));
    } catch (error) {
      if (!isRefusedWrite(error) || tries === MOST_TRIES) throw error;
      const before = counters;
      counters = await read();
      // Nobody had a turn in between: the write itself is not allowed, unless somebody did what takes no turn.
      if (deepEqual(before, counters) && ++refusals === MOST_REFUSALS) throw error;
    }
  }
}

function takeTurn(
  places: readonly string[],
  counters: readonly (Counter | null)[],
  name: string,
  isUrgent: boolean,
): Turn {
  const uid = authentication().currentUser?.uid ?? '';
  const receipts = findReceipts(counters, uid);
  const recall = (wanted: string): Recalled | undefined => {
    const receipt = receiptOf(wanted);
    const found = receipts.find((kept) => kept?.startsWith(receipt));
    if (found === undefined) return undefined;
    return { outcome: found.slice(RECEIPT_LENGTH), turn: findTurn(places, counters, uid, receipt) };
  };
  const receipt = receiptOf(name);
  return {
    arrived: recall(name)?.outcome,
    recall,
    async write(paths, outcome = '') {
      if (Object.keys(paths).length === 0) return undefined;
      const counted = { ...paths };
      const turns: PastTurn[] = [];
      for (const [index, place] of places.entries()) {
        const waits = place.endsWith(`/${uid}`) || SHARED.test(place);
        const count = isUrgent && !waits ? Math.round(serverTime()) * 1000 : (counters[index]?.count ?? 0) + 1;
        counted[`${place}/count`] = count;
        counted[`${place}/receipts/${uid}/${count % RECEIPTS}`] = receipt + outcome;
        turns.push({ place, count, writer: uid, receipt });
      }
      await withTimeLimit(showOwn(() => update(ref(database()), counted)));
      return turns[0];
    },
  };
}

/** As `write` had answered it. */
function findTurn(
  [place = '']: readonly string[],
  [counter]: readonly (Counter | null)[],
  writer: string,
  receipt: string,
): PastTurn | undefined {
  const { count = 0, receipts } = counter ?? {};
  const [slot] = Object.entries(receipts?.[writer] ?? {}).find(([, kept]) => kept?.startsWith(receipt)) ?? [];
  return slot ? { place, count: count - ((count - Number(slot)) % RECEIPTS), writer, receipt } : undefined;
}

const findReceipts = (counters: readonly (Counter | null)[], writer: string) =>
  counters.flatMap((counter) => Object.values(counter?.receipts?.[writer] ?? {}));

const receiptOf = (name: string): string => deriveId(name, 'receipt').slice(0, RECEIPT_LENGTH);
