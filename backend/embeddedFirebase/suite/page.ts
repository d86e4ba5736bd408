import { createUserWithEmailAndPassword, signInWithEmailAndPassword } from 'firebase/auth';
import {
  collection,
  doc,
  onSnapshot,
  persistentLocalCache,
  persistentMultipleTabManager,
  setDoc,
} from 'firebase/firestore';
import { suites } from './all';
import { createConnect, openServices } from './client';
import { until } from './expect';

declare global {
  interface Window {
    suite: typeof suite;
    /** Both are provided by the test around the page. */
    restart(): Promise<void>;
    mailedCode(kind: string, email: string): Promise<string>;
  }
}

/** What a test calls in the page. */
const suite = {
  async run(name: string, port: number): Promise<void> {
    const { restart, mailedCode } = window;
    const found = suites(createConnect({ port }), { restart, mailedCode }).find(([known]) => known === name);
    if (!found) throw new Error(`There is no case "${name}".`);
    await found[1]();
  },

  /** One of several tabs of the same person, which share their connections: hears of its own write and of the others'. */
  async tab(number: number, port: number): Promise<void> {
    const localCache = persistentLocalCache({ tabManager: persistentMultipleTabManager() });
    const { auth, firestore } = openServices({ port }, 'tabs', { localCache });
    const person = ['tabs@people.test', 'correct horse'] as const;
    await (number === 0 ? createUserWithEmailAndPassword : signInWithEmailAndPassword)(auth, ...person);
    const tabs = collection(firestore, 'open/tabs/list');
    let seen = 0;
    onSnapshot(tabs, { includeMetadataChanges: true }, ({ size, metadata }) => {
      if (!metadata.hasPendingWrites) seen = size;
    });
    await setDoc(doc(tabs, `tab${number}`), { number });
    await until(() => seen === number + 1, `${number + 1} tabs, saw ${seen}`);
  },
};

window.suite = suite;
