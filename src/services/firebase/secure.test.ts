import { signInWithEmailAndPassword } from 'firebase/auth';
import { ref } from 'firebase/database';
import { vi } from 'vitest';
import { getStorageUrl } from '../files/fileStorage';
import { setServer } from '../server/serverUrl';
import { authentication } from './auth';
import { database } from './database';
import { firestore } from './firestore';
import { callFunction } from './functions';

// The SDK keeps the `fetch` that it finds when it loads.
const called = vi.hoisted(() => {
  const urls: string[] = [];
  globalThis.fetch = async (request) => {
    urls.push(String(request));
    return Response.json({}, { status: 404 });
  };
  return urls;
});

test('behind https every service keeps to it', async () => {
  const url = 'https://clock.example:8443';
  setServer({ url });
  expect(String(ref(database()))).toBe(`${url}/`);
  expect(firestore().toJSON()).toMatchObject({ settings: { host: 'clock.example:8443', ssl: true } });
  await Promise.allSettled([
    signInWithEmailAndPassword(authentication(), 'ana@people.test', 'correct horse'),
    getStorageUrl('Media/picture'),
    callFunction('leaveCompany'),
  ]);
  expect(called).toHaveLength(3);
  expect(called.filter((address) => !address.startsWith(`${url}/`))).toEqual([]);
});
