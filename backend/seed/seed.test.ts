import { signInWithEmailAndPassword } from 'firebase/auth';
import { call, read } from '../functions/companies/testCompany';
import { startTestServer } from '../functions/testServer';
import { members, OWNER, PASSWORD, pending } from './people';

test('people can sign in and join, and a second run adds nobody', async () => {
  const server = await startTestServer();
  const { seed } = await import('./seed');
  await seed();
  const [mia, owner] = [await server.connect(), await server.connect()];
  expect(await call(mia, 'joinCompany', { invitePin: pending[0]?.pin })).toMatchObject({ pin: OWNER.uid });
  await signInWithEmailAndPassword(owner.auth, OWNER.email, PASSWORD);
  const before = await read(owner, `CompaniesUsers/${OWNER.uid}`);
  expect(Object.keys(before ?? {})).toHaveLength(members.length + pending.length);

  await seed();
  await server.idle();
  expect(await read(owner, `CompaniesUsers/${OWNER.uid}`)).toEqual(before);
  await Promise.all([mia.close(), owner.close()]);
  await server.stop();
}, 20_000);
