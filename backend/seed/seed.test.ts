import { signInWithEmailAndPassword } from 'firebase/auth';
import { vi } from 'vitest';
import { call, read } from '../functions/companies/testCompany';
import { startTestServer } from '../functions/testServer';
import { members, OWNER, PASSWORD, pending } from './people';

// Every new person costs a slow hash of their password.
vi.setConfig({ testTimeout: 20_000 });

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
});
