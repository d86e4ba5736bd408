import { setTimeout } from 'node:timers/promises';
import { deleteApp, initializeApp } from 'firebase/app';
import { connectAuthEmulator, getAuth, signInWithEmailAndPassword } from 'firebase/auth';
import { getDatabase, ref, set } from 'firebase/database';
import type { Page } from 'playwright-core';
import { OWNER, PASSWORD } from '../../backend/seed/people';
import { startSystem } from '../system';

/** Who plays each role, by first name. */
export const cast = { owner: 'olivia', admin: 'marcus', employee: 'tomasz', developer: 'ines', visitor: '' };
export type Role = keyof typeof cast;

export const isRole = (name: string): name is Role => name in cast;
export const idOf = (role: Role) => `demo-${cast[role]}`;

/** Some routes exist only with these. */
const settings = {
  DEVELOPER_IDS: idOf('developer'),
  EXPO_PUBLIC_DEVELOPER_IDS: idOf('developer'),
  EXPO_PUBLIC_SUPPORT_EMAIL: 'help@ovanto.test',
};

/** The demo company, whose admin may not see wages. */
export async function startCompany() {
  const system = await startSystem({ demo: true, settings });
  const app = initializeApp({ apiKey: 'embedded', databaseURL: `${system.url}?ns=ovanto` });
  try {
    connectAuthEmulator(getAuth(app), system.url, { disableWarnings: true });
    await signInWithEmailAndPassword(getAuth(app), OWNER.email, PASSWORD);
    await set(ref(getDatabase(app), `CompaniesUsers/${OWNER.uid}/${idOf('admin')}/access/wages`), false);
    return system;
  } catch (error) {
    await system.stop();
    throw error;
  } finally {
    await deleteApp(app);
  }
}

/** Asks once: the code is never used up, and the server sends only so many. */
let resetCode: Promise<string> | undefined;
export const mailedResetCode = (url: string) => (resetCode ??= askForResetCode(url));

/** Only the founding of a company sets this, so it is written into the stored state while the app is closed. */
export async function storeWelcome(page: Page, welcome: boolean): Promise<void> {
  await page.goto('/outbox');
  await page.evaluate(
    (value) =>
      new Promise((stored) => {
        const opening = indexedDB.open('state');
        opening.onsuccess = () => {
          const table = opening.result.objectStoreNames[0] ?? '';
          const change = opening.result.transaction(table, 'readwrite');
          const slice = change.objectStore(table).get('company');
          slice.onsuccess = () =>
            change
              .objectStore(table)
              .put(JSON.stringify({ ...JSON.parse(slice.result), welcomeOwner: value }), 'company');
          change.oncomplete = () => stored(null);
        };
      }),
    welcome,
  );
}

async function askForResetCode(url: string): Promise<string> {
  const body = JSON.stringify({ requestType: 'PASSWORD_RESET', email: 'ben@northside.test' });
  await fetch(`${url}/identitytoolkit.googleapis.com/v1/accounts:sendOobCode?key=embedded`, { method: 'POST', body });
  for (let tries = 0; tries < 50; tries++) {
    const mails = await fetch(`${url}/outbox/messages`);
    const code = /oobCode=([\w-]+)/.exec(await mails.text())?.[1];
    if (code) return code;
    await setTimeout(200);
  }
  throw new Error('No mail with a code for a new password came.');
}
