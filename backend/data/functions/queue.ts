import type { ChangeEvent, Store } from '../contracts';

/** Events wait on disk until they are handled, so that neither a crash nor a failing function loses one. */
export interface Queue {
  /** To be called inside `Store.write`. Events of one record reach a function one after another, in this order. */
  add(receiver: string, event: ChangeEvent): void;
  /** Takes up what was left over, and delivers from now on. */
  start(): void;
  /** Resolves when every event is handled or given up. */
  idle(): Promise<void>;
  stop(): Promise<void>;
}

export interface QueueOptions {
  store: Store;
  /** Fails when the event must come again. */
  deliver(receiver: string, id: string, event: ChangeEvent): Promise<void>;
  /** Before the second attempt; each further pause is twice as long. */
  firstPause?: number;
}

const AT_ONCE = 16;
/** Over about eight minutes. After that the event counts as poisoned and makes way for the next of its record. */
const MOST_TRIES = 10;
const LONGEST_RUN = 60_000;
const PATIENCE = 3_000;

export function createQueue({ store, deliver, firstPause = 1_000 }: QueueOptions): Queue {
  store.migrate('events', [
    `CREATE TABLE events (
       id INTEGER PRIMARY KEY AUTOINCREMENT, receiver TEXT NOT NULL, record TEXT NOT NULL,
       event TEXT NOT NULL, tries INTEGER NOT NULL DEFAULT 0
     )`,
  ]);
  /** Ids of waiting events by receiver and record; the first of each line may be on its way. */
  const lines = new Map<string, number[]>();
  const ready: string[] = [];
  const pauses = new Map<string, NodeJS.Timeout>();
  const running = new Set<Promise<void>>();
  let waitingForIdle: (() => void)[] = [];
  let newest = 0;
  let started = false;
  let collecting = false;

  /** Only what the commit has left in the table counts. */
  function collect(): void {
    collecting = false;
    if (!started) return;
    const rows = store.statement('SELECT id, receiver, record FROM events WHERE id > ? ORDER BY id').all(newest);
    for (const { id, receiver, record } of rows) {
      newest = Number(id);
      const key = `${receiver} ${record}`;
      const line = lines.get(key);
      if (line) line.push(newest);
      else {
        lines.set(key, [newest]);
        ready.push(key);
      }
    }
    proceed();
  }

  function proceed(): void {
    while (started && running.size < AT_ONCE) {
      const key = ready.shift();
      if (key === undefined) break;
      // Only the store can fail here, and it ends the server when it does.
      const run = advance(key)
        .catch(() => undefined)
        .finally(() => {
          running.delete(run);
          proceed();
        });
      running.add(run);
    }
    if (lines.size > 0 || collecting) return;
    for (const resolve of waitingForIdle) resolve();
    waitingForIdle = [];
  }

  async function advance(key: string): Promise<void> {
    const line = lines.get(key) ?? [];
    const pause = await attempt(line[0] ?? 0);
    if (pause > 0) {
      const again = () => {
        pauses.delete(key);
        ready.push(key);
        proceed();
      };
      pauses.set(key, setTimeout(again, pause));
      return;
    }
    line.shift();
    if (line.length > 0) ready.push(key);
    else lines.delete(key);
  }

  /** How long to wait before the next attempt; 0 when the event is done with. */
  async function attempt(id: number): Promise<number> {
    const row = store.statement('SELECT receiver, event, tries FROM events WHERE id = ?').get(id);
    if (!row) return 0;
    const [receiver, tries] = [String(row.receiver), Number(row.tries) + 1];
    try {
      await inTime(deliver(receiver, String(id), JSON.parse(String(row.event))));
    } catch (error) {
      console.error(`The function "${receiver}" failed (${tries} of ${MOST_TRIES}) on event ${id}:`, error);
      if (tries < MOST_TRIES) {
        await store.write(() => store.statement('UPDATE events SET tries = ? WHERE id = ?').run(tries, id));
        return firstPause * 2 ** (tries - 1);
      }
    }
    await store.write(() => store.statement('DELETE FROM events WHERE id = ?').run(id));
    return 0;
  }

  return {
    add(receiver, event) {
      const record = `${event.source}/${event.path}`;
      store
        .statement('INSERT INTO events (receiver, record, event) VALUES (?, ?, ?)')
        .run(receiver, record, JSON.stringify(event));
      if (collecting) return;
      collecting = true;
      setImmediate(collect);
    },
    start() {
      started = true;
      collect();
    },
    async idle() {
      await store.flushed();
      await new Promise<void>((resolve) => {
        waitingForIdle.push(resolve);
        proceed();
      });
    },
    async stop() {
      started = false;
      for (const pause of pauses.values()) clearTimeout(pause);
      const patience = new Promise((resolve) => setTimeout(resolve, PATIENCE).unref());
      await Promise.race([Promise.allSettled(running), patience]);
    },
  };
}

/** A function that never ends must not hold up its record. */
async function inTime(run: Promise<void>): Promise<void> {
  let timer: NodeJS.Timeout | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('It took too long.')), LONGEST_RUN);
  });
  await Promise.race([run, late]).finally(() => clearTimeout(timer));
}
