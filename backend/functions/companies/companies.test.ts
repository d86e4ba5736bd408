import { get, onValue, ref, update } from 'firebase/database';
import { collection, getDocs } from 'firebase/firestore';
import { httpsCallable } from 'firebase/functions';
import type { Client } from '../../data/suite/types';
import { startTestServer } from '../testServer';

const server = await startTestServer();
afterAll(server.stop);

/** The answer, or the message of the failure. */
const call = ({ functions }: Client, name: string, data?: unknown) =>
  httpsCallable(
    functions,
    name,
  )(data).then(
    (result) => result.data,
    (error: Error) => error.message,
  );
const read = async ({ database }: Client, path: string) => (await get(ref(database, path))).val();
const admin = async () => (await import('../firebase')).database;

async function found(name = 'Acme') {
  const owner = await server.connect();
  const pin = owner.uid;
  const company = { pin, owner: pin, name, ownerWage: '50', initDate: 'Mon', logo: null, openJobAccess: true };
  expect(await call(owner, 'addCompany', company)).toBeNull();
  return { owner, pin, company };
}

describe('founding', () => {
  test('makes the caller the owner, once', async () => {
    const { owner, pin, company } = await found();
    expect(await read(owner, `Companies/${pin}`)).toEqual({
      pin,
      owner: pin,
      name: 'Acme',
      initDate: 'Mon',
      openJobAccess: true,
      email: owner.email,
    });
    expect(await read(owner, `UsersCompanies/${pin}/pins`)).toEqual({ [pin]: true });
    expect(await read(owner, `Wages/${pin}`)).toEqual({ [pin]: '50' });
    expect((await getDocs(collection(owner.firestore, `CompanyClients/${pin}/Clients`))).size).toBe(0);

    await update(ref(owner.database), { [`Companies/${pin}/name`]: 'Acme & Co' });
    expect(await call(owner, 'addCompany', company)).toBeNull();
    expect(await call(owner, 'addCompany', { ...company, initDate: 'Tue' })).toBe('already-exists');
    expect(await read(owner, `Companies/${pin}/name`)).toBe('Acme & Co');
  });

  test('refuses records of others and unknown fields', async () => {
    const ann = await server.connect();
    const company = { pin: ann.uid, owner: ann.uid, name: 'Acme' };
    for (const wrong of [{ pin: 'other' }, { owner: 'other' }, { secret: 1 }, { name: '' }, { openJobAccess: 'yes' }]) {
      expect(await call(ann, 'addCompany', { ...company, ...wrong })).toBe('invalid-company');
    }
  });
});

describe('joining with a PIN', () => {
  const prepare = async (pin: string, invitePin: string, more: object = {}) =>
    (await admin()).ref().update({
      [`CompaniesUsers/${pin}/${invitePin}`]: { id: invitePin, pin: invitePin, name: 'Bob', pending: true, ...more },
      [`PendingEmployees/${invitePin}`]: { pin },
      [`Wages/${pin}/${invitePin}`]: '21',
    });

  test('takes over the prepared record with its wage', async () => {
    const { owner, pin } = await found();
    const bob = await server.connect();
    await prepare(pin, '482913', { roleId: 'painter' });
    const companies: unknown[] = [];
    onValue(ref(bob.database, `UsersCompanies/${bob.uid}/pins`), (snapshot) => companies.push(snapshot.val()));

    expect(await call(bob, 'joinCompany', { userId: bob.uid, invitePin: '482913' })).toMatchObject({ pin });
    expect(await read(owner, `CompaniesUsers/${pin}`)).toEqual({
      [bob.uid]: { id: bob.uid, name: 'Bob', roleId: 'painter', email: bob.email },
    });
    expect(await read(owner, `Wages/${pin}`)).toEqual({ [pin]: '50', [bob.uid]: '21' });
    expect(companies.at(-1)).toEqual({ [pin]: true });
    // What Firestore holds is open at once, too.
    await getDocs(collection(bob.firestore, `CompanyClients/${pin}/Clients`));
    expect(await call(bob, 'joinCompany', { invitePin: '482913' })).toBe('invalid-pin');
  });

  test('tells why not', async () => {
    const { owner, pin } = await found();
    const [bob, eve] = [await server.connect(), await server.connect()];
    await prepare(pin, '111111');
    await prepare(pin, '222222');
    await prepare(pin, '333333', { deleted: true });
    await prepare('nowhere', '444444');
    const join = (who: Client, invitePin: unknown) => call(who, 'joinCompany', { userId: who.uid, invitePin });

    expect(await join(bob, '999999')).toBe('invalid-pin');
    expect(await join(bob, '111111/pin')).toBe('invalid-pin');
    expect(await join(bob, '444444')).toBe('company-not-found');
    expect(await join(owner, '111111')).toBe('user-is-owner');
    expect(await join(bob, '333333')).toBe('pending-employee-not-found');
    const winners = (await Promise.all([join(bob, '111111'), join(eve, '111111')])).filter(
      (one) => one !== 'invalid-pin',
    );
    expect(winners).toEqual([expect.objectContaining({ pin })]);
    await join(bob, '222222');
    expect([await join(bob, '222222'), await join(bob, '333333')]).toContain('already-joined-company');
    for (let i = 0; i < 10; i++) await join(bob, `90000${i}`);
    expect(await join(bob, '222222')).toBe('too-many-requests');
  });
});
