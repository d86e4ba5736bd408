import { signInWithEmailAndPassword } from 'firebase/auth';
import { collection, getDocs, query, where } from 'firebase/firestore';
import type { RecordedDate } from '@/domain/records/recordedDate';
import { call, read } from '../functions/companies/testCompany';
import { startTestServer } from '../functions/shared/testServer';
import { laidOff, members, OWNER, PASSWORD, pending } from './people';

test('people can sign in and join, and a second run adds nobody', async () => {
  const server = await startTestServer();
  const { seed } = await import('./seed');
  await seed();
  const [mia, owner] = [await server.connect(), await server.connect()];
  expect(await call(mia, 'joinCompany', { invitePin: pending[0]?.pin })).toMatchObject({ pin: OWNER.uid });
  await signInWithEmailAndPassword(owner.auth, OWNER.email, PASSWORD);
  const before = await read(owner, `CompaniesUsers/${OWNER.uid}`);
  expect(Object.keys(before ?? {})).toHaveLength([...members, laidOff, ...pending].length);

  await server.idle();
  const { database } = await import('../functions/shared/firebase');
  const days = async () => (await database.ref(`RecordedDates/${OWNER.uid}`).get()).val();
  const recorded: Record<string, RecordedDate> = await days();
  const hours = Object.values(recorded).flatMap(({ user }) => Object.values(user ?? {}).flat());
  expect(hours.length).toBeGreaterThan(180);
  expect(new Set(hours).size).toBe(hours.length);
  expect(Object.keys((await database.ref(`WorkDayTimers/${OWNER.uid}`).get()).val())).toHaveLength(2);
  const waiting = await getDocs(
    query(collection(owner.firestore, 'Notifications'), where(`unreadUsers.${OWNER.uid}`, '==', true)),
  );
  expect(waiting.docs.filter((notice) => notice.get('data.type') === 'pending_time_off_request')).toHaveLength(2);

  await seed();
  await server.idle();
  expect(await read(owner, `CompaniesUsers/${OWNER.uid}`)).toEqual(before);
  expect(await days()).toEqual(recorded);
  await Promise.all([mia.close(), owner.close()]);
  await server.stop();
});
