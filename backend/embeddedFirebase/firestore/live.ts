import type { Change, Document, Documents } from './documents';
import { splitPath } from './names';
import type { Follower, Patience } from './patience';
import type { Indexes } from './queries/indexes';
import { collectionOf, covers, isLimited, type Query } from './queries/query';
import { search } from './queries/search';

/** Hears of a document that came into its results, changed there or left them. */
export type Watcher = (path: string, document: Document | null, isResult: boolean) => void;

export interface Live {
  /** Equal queries share one view, so each change is worked out once however many listen. */
  watchQuery(query: Query, watcher: Watcher, follower: Follower): () => void;
  /** The results of a query as they are now. */
  results(query: Query): readonly Document[];
  watchDocument(path: string, watcher: Watcher, follower: Follower): () => void;
  update(changes: readonly Change[], patience: Patience): void;
  /** How many watch. */
  count(): number;
}

interface View {
  query: Query;
  watchers: Map<Watcher, Follower>;
  /** The results of a query with a limit: another document can move up when one leaves. */
  window: readonly Document[];
}

type Difference = Parameters<Watcher>;

export function createLive(documents: Documents, indexes: Indexes): Live {
  const views = new Map<string, View>();
  const byCollection = new Map<string, Set<View>>();
  const byDocument = new Map<string, Map<Watcher, Follower>>();
  const everywhere = '';

  function differences(view: View, changes: readonly Change[]): readonly Difference[] {
    const { query } = view;
    if (!isLimited(query)) return changes.flatMap((change) => differenceOf(change, query));
    if (!changes.some((change) => touches(change, view))) return [];
    const old = view.window;
    view.window = search(query, documents, indexes);
    const stays = new Set(view.window.map(({ path }) => path));
    const known = new Set(old);
    return [
      ...old.filter(({ path }) => !stays.has(path)).map(({ path }): Difference => [path, documents.get(path), false]),
      ...view.window.filter((document) => !known.has(document)).map((next): Difference => [next.path, next, true]),
    ];
  }

  return {
    watchQuery(query, watcher, follower) {
      const key = keyOf(query);
      const place = query.descendants ? everywhere : collectionOf(query);
      const known = views.get(key);
      const view = known ?? {
        query,
        watchers: new Map(),
        window: isLimited(query) ? search(query, documents, indexes) : [],
      };
      if (!known) {
        views.set(key, view);
        addTo(byCollection, place, view);
      }
      view.watchers.set(watcher, follower);
      return () => {
        view.watchers.delete(watcher);
        if (view.watchers.size > 0) return;
        views.delete(key);
        removeFrom(byCollection, place, view);
      };
    },
    results(query) {
      const view = isLimited(query) && views.get(keyOf(query));
      return view ? view.window : search(query, documents, indexes);
    },
    watchDocument(path, watcher, follower) {
      byDocument.set(path, (byDocument.get(path) ?? new Map()).set(watcher, follower));
      return () => removeFrom(byDocument, path, watcher);
    },
    count() {
      const watchers = [...[...views.values()].map((view) => view.watchers), ...byDocument.values()];
      return watchers.reduce((sum, { size }) => sum + size, 0);
    },
    update(changes, patience) {
      for (const { path, after } of changes) {
        for (const [watcher, follower] of byDocument.get(path) ?? [])
          patience([follower], () => watcher(path, after, after !== null));
      }
      const collections = new Set(changes.map(({ path }) => splitPath(path)[0]));
      const affected = [...collections, everywhere].flatMap((collection) => [...(byCollection.get(collection) ?? [])]);
      for (const view of affected) {
        patience([...view.watchers.values()], () => {
          const inside = changes.filter(({ path }) => covers(view.query, splitPath(path)[0]));
          for (const difference of differences(view, inside))
            for (const watcher of view.watchers.keys()) watcher(...difference);
        });
      }
    },
  };
}

/** Two queries that mean the same have the same text: it holds all that was understood of them. */
const keyOf = (query: Query) => JSON.stringify(query);

function differenceOf({ path, before, after }: Change, query: Query): Difference[] {
  if (after && query.matches(after)) return [[path, after, true]];
  return before && query.matches(before) ? [[path, after, false]] : [];
}

/** Most changes of a large collection lie outside the few documents that somebody looks at. */
function touches({ path, after }: Change, { query, window }: View): boolean {
  if (query.offset > 0 || window.some((document) => document.path === path)) return true;
  if (!after || !query.matches(after)) return false;
  const last = window.at(-1);
  return !last || window.length < (query.limit ?? Infinity) || query.compare(after, last) < 0;
}

function addTo<Key, Item>(map: Map<Key, Set<Item>>, key: Key, item: Item): void {
  map.set(key, (map.get(key) ?? new Set()).add(item));
}

function removeFrom<Key, Item>(map: Map<Key, Pick<Set<Item>, 'delete' | 'size'>>, key: Key, item: Item): void {
  const items = map.get(key);
  items?.delete(item);
  if (items?.size === 0) map.delete(key);
}
