import { charge, refuseRecords } from '../callers/quotas';
import { openStanding } from '../callers/standing';
import { uidOf } from '../callers/uidOf';
import type { Caller, DatabaseChange, DatabaseQuery, DatabaseRules, EventSink, Json, Store } from '../contracts';
import { ROW } from '../room';
import { createGuard, type Guard } from './guard';
import { readValue } from './incoming';
import { createIndexes, WORTH_AN_INDEX } from './indexes';
import { createLazyTree } from './lazyTree';
import { formatPath, type Path } from './paths';
import { createPathMap } from './pathMap';
import { Refusal } from './refusal';
import { openRows } from './rows';
import { measureRecords, watchRecords } from './triggers';
import { createViews, pick, type Views } from './views';
import { createWindow, orderOf } from './window';

/** A change as somebody asks for it, with server values still to be worked out. */
export type Wish = readonly [path: Path, value: unknown];

export interface Database {
  readonly views: Views;
  readonly guard: Guard;
  /** The live data: to be used at once and never changed. */
  read(path: Path, query?: DatabaseQuery): Json;
  /** The same as JSON, which for old records costs neither time nor memory. */
  readText(path: Path, query?: DatabaseQuery): string;
  /** Gives back the memory of some records that were read a while ago. To be called every second. */
  tidy(): void;
  mayRead(path: Path, query: DatabaseQuery | undefined, caller: Caller): boolean;
  /** Whether `.indexOn` names the order of the query. */
  isIndexed(path: Path, query: DatabaseQuery): boolean;
  /** Makes all changes or none. Listeners hear of them at once, the promise resolves when they are on disk. */
  write(wishes: readonly Wish[], caller: Caller): Promise<void>;
  /** Fails as `write` would now. */
  check(wishes: readonly Wish[], caller: Caller): void;
}

/** In ms. Parsing a record again costs little beside sending it. */
const STAYS_PARSED = 60_000;
/** They take about 20 ms. */
const PACKED_AT_ONCE = 2000;

export function openDatabase(store: Store, rules: DatabaseRules, events: EventSink): Database {
  const rows = openRows(store);
  const tree = createLazyTree(rows.all());
  const hasIndex = (path: Path, order: string) => order === '.key' || rules.indexes(path).includes(order);
  const indexes = createIndexes(tree, hasIndex);
  // Else whoever asks first after a start would wait for the sorting, and everybody else with them.
  for (const path of tree.largeBranches(WORTH_AN_INDEX)) {
    for (const order of rules.indexes(path)) indexes.select(path, createWindow({ i: order }));
  }
  const standing = openStanding(store, tree.get);
  const views = createViews(tree, indexes);
  const guard = createGuard(rules, tree.get);

  function allowedChanges(wishes: readonly Wish[], caller: Caller): DatabaseChange[] {
    const now = Date.now();
    refuseOverlaps(wishes.map(([path]) => path));
    const changes = wishes.map(([path, raw]) => [path, readValue(raw, path, tree.get(path), now)] as const);
    if (!rules.write(changes, caller, tree.get, now)) throw new Refusal('permission_denied', 'Permission denied');
    return changes;
  }

  function checkSize(changes: readonly DatabaseChange[], caller: Caller): void {
    const { isTooLarge, ...records } = measureRecords(tree, events.databasePatterns, changes);
    if (isTooLarge) throw new Refusal('too_big', 'A record may have 1 MB.');
    const added = changes.filter(([, value]) => value !== null);
    const bytes = added.length > 0 ? JSON.stringify(added).length + ROW * added.length : 0;
    const isClockEvent = changes.every(([path]) => isClocked(path));
    const refusal = refuseRecords(caller, { bytes, ...records, isClocked: isClockEvent }, store.room);
    if (refusal) throw new Refusal('too_big', refusal);
  }

  /** Most of what the server's own code writes lies under the company for which it does so. */
  function chargeCompanies(changes: readonly DatabaseChange[]): void {
    for (const [path, value] of changes) {
      const [, company = ''] = path;
      if (value !== null) charge(company, () => sizeOf(value) - sizeOf(tree.get(path)));
    }
  }

  return {
    views,
    guard,
    read(path, query) {
      return query ? pick(tree, path, indexes.select(path, createWindow(query))) : tree.get(path);
    },
    readText(path, query) {
      if (!query) return tree.text(path);
      const keys = indexes.select(path, createWindow(query));
      const children = keys.map((key) => `${JSON.stringify(key)}:${tree.text([...path, key])}`);
      return keys.length > 0 ? `{${children.join()}}` : 'null';
    },
    tidy: () => tree.pack(Date.now() - STAYS_PARSED, PACKED_AT_ONCE),
    mayRead: (path, query, caller) => rules.read(path, caller, query, tree.get),
    isIndexed: (path, query) => hasIndex(path, orderOf(query)),
    check: (wishes, caller) => void allowedChanges(wishes, caller),
    async write(wishes, caller) {
      const changes = allowedChanges(wishes, caller).filter(
        ([path, value]) => value !== null || tree.get(path) !== null,
      );
      if (caller === 'admin') chargeCompanies(changes);
      else checkSize(changes, caller);
      const eventsOf = watchRecords(tree, events.databasePatterns, changes);
      const written = changes.map(([path, value]) => {
        const top = tree.topOf(path);
        indexes.put(path, value);
        const json = JSON.stringify(value);
        return { path, json, row: top, rowJson: top === path ? json : JSON.stringify(tree.get(top)) };
      });
      const happened = eventsOf();
      const saved = store.write(() => {
        for (const { row, rowJson } of written) rows.save(row, rowJson, tree.get);
        for (const event of happened) events.add({ ...event, writer: uidOf(caller) });
      });
      views.publish(written);
      guard.changed(changes.map(([path]) => path));
      standing.follow(changes, caller);
      await saved;
    },
  };
}

/** Whether a change is part of a clock event. */
const isClocked = ([branch = '']: Path) => /^(WorkDay|LateHours$|Turns$)/.test(branch);

const sizeOf = (value: Json) => (value === null ? 0 : ROW + JSON.stringify(value).length);

/** A place and something below it cannot change in one write: the result would depend on the order. */
function refuseOverlaps(paths: readonly Path[]): void {
  const seen = createPathMap<Path>();
  for (const path of paths) {
    if (seen.touching(path).length > 0) throw new Refusal('invalid', `${formatPath(path)} overlaps another path.`);
    seen.getOrCreate(path, () => path);
  }
}
