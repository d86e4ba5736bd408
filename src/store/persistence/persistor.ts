import type { AppStore } from '../createStore';
import { sameItems } from '../keepIdentity';
import { encodeSlice } from './encode';
import { LATEST_VERSION, migrate } from './migrations';
import { STATE_RESTORED } from './restorable';
import { layOver, readStored, selectStored } from './slices';
import type { StateStorage } from './stateStorage';

/** A burst of changes is written once. */
const WRITE_DELAY = 1000;

export interface Persistor {
  /** Settles when the stored state is back, or when there is none. Never fails. */
  restored: Promise<void>;
  /** Writes at once what waits to be written, as when the app leaves the screen. Never fails. */
  flush(): Promise<void>;
  /** The same before a restart, after which nothing more is written: Android drops its whole store when that cuts a write off. */
  close(): Promise<void>;
  /** The same for a page that is closing, which hears no more answers. */
  flushLast(): void;
}

/** Restores the stored state into the store, then keeps the device up to date with it. */
export function createPersistor(store: AppStore, storage: StateStorage): Persistor {
  /** What the device holds, by slice. */
  const written = new Map<string, object>();
  let isRestored = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let writing = Promise.resolve();

  // What cannot be read back must not keep the app from starting.
  const restored = restore()
    .catch(() => {})
    .then(() => {
      isRestored = true;
      store.subscribe(() => {
        timer ??= setTimeout(flush, WRITE_DELAY);
      });
    });

  async function restore() {
    const texts = await storage.read();
    if (!texts) return;
    const state = store.getState();
    const stored = migrate(readStored(state, texts.slices), texts.version);
    store.dispatch({ type: STATE_RESTORED, state: layOver(state, stored) });
  }

  function flush(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    // A refused write leaves the device as it was; the next change tries again.
    if (isRestored) writing = writing.then(write).catch(() => {});
    return writing;
  }

  async function close(): Promise<void> {
    await restored;
    await flush();
    isRestored = false;
  }

  function flushLast(): void {
    if (!isRestored || findChanged().length === 0) return;
    // Behind a part, the whole state might have to follow.
    written.clear();
    writing = write().catch(() => {});
  }

  const findChanged = () =>
    [...selectStored(store.getState())].filter(([name, slice]) => !isSame(written.get(name), slice));

  async function write(): Promise<void> {
    const isWhole = written.size === 0;
    const changed = findChanged();
    if (changed.length === 0) return;
    const slices = Object.fromEntries(changed.map(([name, slice]) => [name, encodeSlice(slice)]));
    if (await storage.write({ version: LATEST_VERSION, slices }, isWhole)) {
      for (const [name, slice] of changed) written.set(name, slice);
      return;
    }
    written.clear();
    await write();
  }

  return { restored, flush, close, flushLast };
}

function isSame(a: object | undefined, b: object): boolean {
  return a !== undefined && sameItems(Object.entries(a).flat(), Object.entries(b).flat());
}
