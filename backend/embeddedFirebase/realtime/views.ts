import { createBacklog } from '../callers/turns';
import { measureWork } from '../callers/work';
import type { DatabaseQuery, Json } from '../contracts';
import { digest } from './digest';
import type { Indexes } from './indexes';
import { companyIn, type Path } from './paths';
import { createPathMap } from './pathMap';
import { entryOf, type Branch, type Tree } from './tree';
import { merge, messageOf, type Part, type Update } from './updates';
import { createWindow, type Window } from './window';

/** A finished change: `json` is the text of what now stands at `path`. */
interface Change {
  path: Path;
  json: string;
}

export interface Subscriber {
  /** The client's number for a listener with a query. */
  readonly tag: number | undefined;
  send(message: Buffer): void;
}

/** What all listeners with the same path and query share. */
export interface View {
  readonly path: Path;
  /** Tells it from the other views of its path. */
  readonly name: string;
  readonly subscribers: Set<Subscriber>;
  /** There is one when a query shows only some of the children; `keys` are those that it shows now. */
  readonly window?: Window;
  keys: Set<string>;
  /** Kept until the data changes: after a restart every client asks for it. */
  digest?: string;
  /** What it has yet to be told: the changes of one write, or with null all that it shows by then. */
  missed?: readonly Change[] | null;
  /** To be called when it was told. */
  readonly waiting: (() => void)[];
}

export interface Views {
  subscribe(path: Path, query: DatabaseQuery | undefined, subscriber: Subscriber): View;
  unsubscribe(view: View, subscriber: Subscriber): void;
  /** The client's own fingerprint of what the view shows. */
  digest(view: View): string;
  sendAll(view: View, subscriber: Subscriber): void;
  /** Resolves when the listeners of a view that has `missed` something have heard of it. */
  told(view: View): Promise<void>;
  /** Tells every listener, in one message, what the changes of one write mean to it. */
  publish(changes: readonly Change[]): void;
}

/** Milliseconds of work for which everybody waits while a write is told. 200 listeners take 8. */
const AT_ONCE = 50;

export function createViews(tree: Tree, indexes: Indexes): Views {
  const places = createPathMap<Map<string, View>>();
  /** They hear of a change when it is their company's turn. */
  const late = createBacklog(catchUp);

  const select = ({ path, window }: View) => new Set(window && indexes.select(path, window));
  const shown = (view: View) => (view.window ? pick(tree, view.path, view.keys) : tree.get(view.path));
  const everything = (view: View): Update => ({ action: 'd', json: JSON.stringify(shown(view)) });

  function updateOf(view: View, changes: readonly Change[]): Update | undefined {
    const depth = view.path.length;
    if (changes.some(({ path }) => path.length <= depth)) {
      view.keys = select(view);
      return everything(view);
    }
    if (!view.window) return merge(changes.map((change) => partBelow(depth, change)));
    const parts = moveWindow(view, view.window, changes);
    return parts.length > 0 ? merge(parts) : undefined;
  }

  /** A child that stays is told its changed parts only, one that enters comes whole, one that leaves becomes null. */
  function moveWindow(view: View, window: Window, changes: readonly Change[]): Part[] {
    const depth = view.path.length;
    const childOf = (key: string) => tree.get([...view.path, key]);
    const touched = new Map<string, Change[]>();
    for (const change of changes) addTo(touched, change.path[depth] ?? '', change);

    const selected = window.limited ? select(view) : undefined;
    const isShown = (key: string) => {
      if (selected) return selected.has(key);
      const child = childOf(key);
      return child !== null && window.includes(entryOf(window.order, key, child));
    };
    const candidates = selected ? new Set([...touched.keys(), ...view.keys, ...selected]) : touched.keys();
    const parts: Part[] = [];
    for (const key of candidates) {
      const [before, after] = [view.keys.has(key), isShown(key)];
      if (before && after) parts.push(...(touched.get(key) ?? []).map((change) => partBelow(depth, change)));
      else if (after) parts.push([key, JSON.stringify(childOf(key))]);
      else if (before) parts.push([key, 'null']);
      if (after) view.keys.add(key);
      else view.keys.delete(key);
    }
    return parts;
  }

  function tell(view: View, changes: readonly Change[] | null): void {
    if (!changes) view.keys = select(view);
    const update = changes ? updateOf(view, changes) : everything(view);
    if (update) broadcast(view, update);
  }

  function catchUp(view: View): void {
    const { missed } = view;
    if (missed === undefined) return;
    view.missed = undefined;
    if (view.subscribers.size > 0) tell(view, missed);
    for (const goOn of view.waiting.splice(0)) goOn();
  }

  return {
    subscribe(path, query, subscriber) {
      const here = places.getOrCreate(path, () => new Map());
      const name = query ? JSON.stringify(query) : '';
      let view = here.get(name);
      if (!view) {
        const window = query && createWindow(query);
        view = { path, name, subscribers: new Set(), window, keys: new Set(), waiting: [] };
        view.keys = select(view);
        here.set(name, view);
      } else if (view.missed !== undefined) {
        view.keys = select(view);
        view.missed = null;
      }
      view.subscribers.add(subscriber);
      return view;
    },
    unsubscribe(view, subscriber) {
      view.subscribers.delete(subscriber);
      if (view.subscribers.size > 0) return;
      const here = places.get(view.path);
      here?.delete(view.name);
      if (here?.size === 0) places.delete(view.path);
    },
    digest: (view) => (view.digest ??= digest(shown(view))),
    sendAll: (view, subscriber) => subscriber.send(messageOf(view.path, everything(view), subscriber.tag)),
    told: (view) => new Promise((resolve) => view.waiting.push(resolve)),
    publish(changes) {
      const concerned = new Map<ReadonlyMap<string, View>, Change[]>();
      for (const change of changes) for (const here of places.touching(change.path)) addTo(concerned, here, change);
      const worked = measureWork();
      for (const [here, its] of concerned) {
        for (const view of here.values()) {
          // Its last client may just have been cut off.
          if (view.subscribers.size === 0) continue;
          view.digest = undefined;
          if (worked() > AT_ONCE) {
            view.missed = view.missed === undefined ? its : null;
            late.add(companyIn(view.path), view);
          } else {
            catchUp(view);
            tell(view, its);
          }
        }
      }
    },
  };
}

/** Some children of a branch, without a look at the others. */
export function pick(tree: Tree, path: Path, keys: Iterable<string>): Json {
  const picked: Branch = {};
  for (const key of keys) picked[key] = tree.get([...path, key]);
  return Object.keys(picked).length > 0 ? picked : null;
}

const partBelow = (depth: number, { path, json }: Change): Part => [path.slice(depth).join('/'), json];

/** The bytes are made once for all listeners that have the same tag; those without a query have none. */
function broadcast({ path, subscribers }: View, update: Update): void {
  const messages = new Map<number | undefined, Buffer>();
  for (const subscriber of subscribers) {
    const message = messages.get(subscriber.tag) ?? messageOf(path, update, subscriber.tag);
    messages.set(subscriber.tag, message);
    subscriber.send(message);
  }
}

function addTo<K, T>(groups: Map<K, T[]>, key: K, item: T): void {
  const group = groups.get(key);
  if (group) group.push(item);
  else groups.set(key, [item]);
}
