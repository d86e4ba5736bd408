import { onValue, ref, update } from 'firebase/database';
import { collection, deleteDoc, doc, getDoc, getDocs, onSnapshot, query, setDoc, where } from 'firebase/firestore';
import { vi } from 'vitest';
import type { CompanyInviteLink } from '@/domain/records/invitations';
import type { Client } from '../../embeddedFirebase/suite/types';
import { callFunction, comeFrom, signUp } from '../../embeddedFirebase/testing/wire';
import { startTestServer } from '../shared/testServer';
import { call, found, join, linkOf, read } from './testCompany';

const server = await startTestServer();
afterAll(server.stop);

const admin = async () => (await import('../shared/firebase')).database;

describe('founding', () => {
  test('makes the caller the owner, once', async () => {
    const { owner, pin, company } = await found(server.connect);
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
    for (const wrong of [
      { pin: 'other' },
      { owner: 'other' },
      { secret: 1 },
      { name: ' ' },
      { openJobAccess: 'yes' },
    ]) {
      expect(await call(ann, 'addCompany', { ...company, ...wrong })).toBe('invalid-company');
    }
  });
});

/** A member to be, with the PIN to join by. */
const prepare = async (pin: string, invitePin: string, more: object = {}) =>
  (await admin()).ref().update({
    [`CompaniesUsers/${pin}/${invitePin}`]: { id: invitePin, pin: invitePin, name: 'Bob', pending: true, ...more },
    [`PendingEmployees/${invitePin}`]: { pin },
    [`Wages/${pin}/${invitePin}`]: '21',
  });

describe('joining with a PIN', () => {
  test('takes over the prepared record, but neither its rights nor its wage', async () => {
    const { owner, pin } = await found(server.connect);
    const bob = await server.connect();
    await prepare(pin, '482913', { roleId: 'painter', isAdmin: true, access: { invoices: 'edit' } });
    const companies: unknown[] = [];
    onValue(ref(bob.database, `UsersCompanies/${bob.uid}/pins`), (snapshot) => companies.push(snapshot.val()));

    const invite = doc(owner.firestore, `CompanyEmailInvites/${pin}`);
    await setDoc(invite, { emails: [bob.email] });
    expect(await call(bob, 'joinCompany', { userId: bob.uid, invitePin: '482913' })).toMatchObject({ pin });
    expect((await getDoc(invite)).data()).toEqual({ emails: [] });
    expect(await read(owner, `CompaniesUsers/${pin}`)).toEqual({
      [bob.uid]: { id: bob.uid, name: 'Bob', roleId: 'painter', email: bob.email },
    });
    expect(await read(owner, `Wages/${pin}`)).toEqual({ [pin]: '50' });
    expect(companies.at(-1)).toEqual({ [pin]: true });
    const notices = query(collection(owner.firestore, 'Notifications'), where(`unreadUsers.${pin}`, '==', true));
    expect((await getDocs(notices)).docs.map((notice) => notice.data())).toEqual([
      expect.objectContaining({
        company: pin,
        userIds: [pin],
        body: 'Bob has joined your company.',
        data: { type: 'new_employee', companyPin: pin },
      }),
    ]);
    // What Firestore holds is open at once, too.
    await getDocs(collection(bob.firestore, `CompanyClients/${pin}/Clients`));
    // Again, because the answer was lost.
    expect(await call(bob, 'joinCompany', { invitePin: '482913' })).toMatchObject({ pin });
    expect(await call(owner, 'joinCompany', { invitePin: '482913' })).toBe('invalid-pin');
  });

  test('tells why not', async () => {
    const { owner, pin } = await found(server.connect);
    const [bob, eve] = [await server.connect(), await server.connect()];
    await prepare(pin, '111111');
    await prepare(pin, '222222');
    await prepare(pin, '333333', { deleted: true });
    await prepare('nowhere', '444444');
    const joinWith = (who: Client, invitePin: string) => call(who, 'joinCompany', { userId: who.uid, invitePin });

    expect(await joinWith(bob, '999999')).toBe('invalid-pin');
    expect(await joinWith(bob, '111111/pin')).toBe('invalid-pin');
    expect(await joinWith(bob, '444444')).toBe('company-not-found');
    expect(await joinWith(owner, '111111')).toBe('user-is-owner');
    expect(await joinWith(bob, '333333')).toBe('pending-employee-not-found');
    const winners = (await Promise.all([joinWith(bob, '111111'), joinWith(eve, '111111')])).filter(
      (one) => one !== 'invalid-pin',
    );
    expect(winners).toEqual([expect.objectContaining({ pin })]);
    await joinWith(bob, '222222');
    expect([await joinWith(bob, '222222'), await joinWith(bob, '333333')]).toContain('already-joined-company');
    for (let i = 0; i < 10; i++) await joinWith(bob, `90000${i}`);
    expect(await joinWith(bob, '222222')).toBe('too-many-requests');
  });

  test('lets a whole office join through one network address, but nobody guess', async () => {
    const { pin } = await found(server.connect);
    const port = Number(new URL(server.url).port);
    const { countUse } = await import('../shared/limits');
    for (let i = 0; i < 29; i++) await countUse('joinPinsFrom', '2001:db8:0:7', 30);
    const joinWith = async (invitePin: string) => {
      // One of the many addresses that the network has.
      comeFrom(`2001:db8:0:7::${invitePin.slice(-4)}`);
      const answer = await callFunction(port, 'joinCompany', await signUp(port), { data: { invitePin } });
      return (await answer.json()).error?.message ?? 'joined';
    };
    for (const invitePin of ['700001', '700002']) {
      await prepare(pin, invitePin);
      expect(await joinWith(invitePin)).toBe('joined');
    }
    expect([await joinWith('800001'), await joinWith('800002')]).toEqual(['invalid-pin', 'too-many-requests']);
  });
});

test('whoever leaves keeps their hours but no right, and comes back without the old ones', async () => {
  const { owner, pin } = await found(server.connect);
  const ann = await join(server.connect, owner);
  await update(ref(owner.database), {
    [`CompaniesUsers/${pin}/${ann.uid}/isAdmin`]: true,
    [`Companies/${pin}/adminIds`]: [ann.uid],
  });
  const leave = (who: Client, userId = who.uid) => call(who, 'leaveCompany', { companyPin: pin, userId });
  expect(await leave(owner)).toBe('user-is-owner');
  expect(await leave(owner, ann.uid)).toBe('permission-denied');
  // Once gone, she could not stop it.
  const clock = (await admin()).ref(`WorkDayTimers/${pin}/${ann.uid}`);
  await clock.set({ id: 'd', employeeID: ann.uid, startDate: '9:00' });
  expect(await leave(ann)).toBe('clock-running');
  await clock.remove();

  expect([await leave(ann), await leave(ann)]).toEqual([null, null]);
  expect(await read(owner, `CompaniesUsers/${pin}/${ann.uid}`)).toMatchObject({ name: 'Ann', deleted: true });
  expect(await read(owner, `Companies/${pin}/adminIds`)).toBeNull();
  expect(await read(ann, `UsersCompanies/${ann.uid}`)).toBeNull();
  await expect(read(ann, `Companies/${pin}`)).rejects.toThrow();
  await expect(getDocs(collection(ann.firestore, `CompanyClients/${pin}/Clients`))).rejects.toThrow();

  await call(ann, 'acceptCompanyInviteLink', { linkId: await linkOf(owner), name: 'Ann B.' });
  expect(await read(ann, `CompaniesUsers/${pin}/${ann.uid}`)).toEqual({
    id: ann.uid,
    name: 'Ann B.',
    email: ann.email,
  });

  // Nobody has sent her away, also when the company has put its lists in order since.
  await leave(ann);
  await update(ref(owner.database), { [`CompaniesUsers/${pin}/${ann.uid}`]: null });
  await server.idle();
  expect(await call(ann, 'acceptCompanyInviteLink', { linkId: await linkOf(owner), name: 'Ann' })).toMatchObject({
    pin,
  });
});

test('a lay-off ends rights and open listeners within two seconds, hiring back returns them', async () => {
  const { owner, pin } = await found(server.connect);
  const ann = await join(server.connect, owner);
  const record = `CompaniesUsers/${pin}/${ann.uid}`;
  await update(ref(owner.database), { [`${record}/isAdmin`]: true, [`Companies/${pin}/adminIds`]: [ann.uid] });
  await server.idle();
  const ended = { database: vi.fn(), firestore: vi.fn() };
  onValue(ref(ann.database, `Companies/${pin}`), () => {}, ended.database);
  onSnapshot(collection(ann.firestore, `CompanyInvoices/${pin}/Invoices`), () => {}, ended.firestore);
  const companies = vi.fn();
  onValue(ref(ann.database, `UsersCompanies/${ann.uid}/pins`), (snapshot) => companies(snapshot.val()));
  await vi.waitFor(() => expect(companies).toHaveBeenLastCalledWith({ [pin]: true }));
  // She sees it coming.
  await setDoc(doc(ann.firestore, `CompanyEmailInvites/${pin}`), { emails: [ann.email] });

  await update(ref(owner.database), { [`${record}/deleted`]: true });
  await vi.waitFor(
    () => {
      expect(ended.database).toHaveBeenCalled();
      expect(ended.firestore).toHaveBeenCalled();
      expect(companies).toHaveBeenLastCalledWith(null);
    },
    { timeout: 2_000 },
  );
  await server.idle();
  expect(await read(owner, `Companies/${pin}/adminIds`)).toBeNull();
  expect(await call(ann, 'acceptCompanyInviteLink', { linkId: await linkOf(owner), name: 'Ann' })).toBe(
    'was-dismissed',
  );
  expect(await call(ann, 'acceptCompanyEmailInvite', { companyPin: pin, name: 'Ann' })).toBe('link-not-found');
  await prepare(pin, '555555');
  expect(await call(ann, 'joinCompany', { invitePin: '555555' })).toBe('was-dismissed');

  await update(ref(owner.database), { [`${record}/deleted`]: null });
  await vi.waitFor(() => expect(companies).toHaveBeenLastCalledWith({ [pin]: true }));
  await server.idle();
  expect(await read(owner, `Companies/${pin}/adminIds`)).toEqual([ann.uid]);
  await getDocs(collection(ann.firestore, `CompanyInvoices/${pin}/Invoices`));

  // Deleted for good, from now on and when the company's lists have followed.
  await setDoc(doc(ann.firestore, `CompanyEmailInvites/${pin}`), { emails: [ann.email] });
  await update(ref(owner.database), { [`${record}/deleted`]: true });
  await update(ref(owner.database), { [record]: null });
  const linkId = await linkOf(owner);
  for (const _ of ['at once', 'later']) {
    expect(await call(ann, 'acceptCompanyInviteLink', { linkId, name: 'Ann' })).toBe('was-dismissed');
    expect(await call(ann, 'joinCompany', { invitePin: '555555' })).toBe('was-dismissed');
    await server.idle();
  }
  expect(await call(ann, 'acceptCompanyEmailInvite', { companyPin: pin, name: 'Ann' })).toBe('link-not-found');
  expect(await read(owner, `Wages/${pin}`)).toEqual({ [pin]: '50', 555555: '21' });
});

test('an address that a mailed link has changed reaches the companies with the next sign-in', async () => {
  const { owner, pin } = await found(server.connect);
  const ann = await join(server.connect, owner);
  const { accounts } = await import('../shared/firebase');
  for (const person of [owner, ann]) {
    await accounts.updateUser(person.uid, { email: `new-${person.email}` });
    expect(await call(person, 'loadCompanyInvites', {})).toEqual([]);
  }
  expect(await read(owner, `Companies/${pin}/email`)).toBe(`new-${owner.email}`);
  expect(await read(owner, `CompaniesUsers/${pin}`)).toMatchObject({ [ann.uid]: { email: `new-${ann.email}` } });
});

test("the company's defaults reach everybody's rights", async () => {
  const { owner, pin } = await found(server.connect);
  const ann = await join(server.connect, owner);
  const save = () => setDoc(doc(ann.firestore, `CompanyClients/${pin}/Clients/c`), { name: 'Client' });
  await expect(save()).rejects.toThrow();
  await update(ref(owner.database), { [`Companies/${pin}/employeeAccess`]: { clients: 'edit' } });
  await server.idle();
  await save();
});

describe('invitations by e-mail', () => {
  test('are mailed, listed and accepted once', async () => {
    const { owner, pin } = await found(server.connect);
    const ann = await server.connect();
    const invite = doc(owner.firestore, `CompanyEmailInvites/${pin}`);
    await setDoc(invite, { emails: [ann.email, 'x@people.test'] });
    await server.idle();
    const mails = async () => (await server.messages()).filter(({ to }) => to === ann.email);
    expect(await mails()).toEqual([expect.objectContaining({ subject: 'Acme invites you to Ovanto' })]);
    expect((await mails())[0]?.text).toContain('/email_invite?deep_link_value=email_invite');

    const again = { companyPin: pin, email: ann.email };
    expect(await call(owner, 'sendCompanyEmailInvite', again)).toBeNull();
    expect(await mails()).toHaveLength(2);
    expect(await call(ann, 'sendCompanyEmailInvite', again)).toBe('permission-denied');
    expect(await call(owner, 'sendCompanyEmailInvite', { ...again, email: 'y@people.test' })).toBe('not-invited');

    expect(await call(ann, 'loadCompanyInvites', {})).toEqual([{ pin, name: 'Acme', logo: null }]);
    const accept = () => call(ann, 'acceptCompanyEmailInvite', { companyPin: pin, name: ` ${'Ann'.repeat(20)} ` });
    expect(await accept()).toBe('email-not-verified');
    await (await import('../shared/firebase')).accounts.updateUser(ann.uid, { emailVerified: true });
    expect(await accept()).toMatchObject({ pin, name: 'Acme' });
    expect(await read(ann, `CompaniesUsers/${pin}/${ann.uid}/name`)).toHaveLength(30);
    expect(await accept()).toBe('has-joined-company');
    expect(await call(ann, 'loadCompanyInvites', {})).toEqual([]);
    expect((await getDoc(invite)).data()).toEqual({ emails: ['x@people.test'] });

    const cancel = (afterMs: number) => {
      const until = new Date(Date.now() + afterMs).toISOString();
      return call(owner, 'cancelCompanyEmailInvite', { companyPin: pin, email: 'X@people.test', until });
    };
    expect(await cancel(-1)).toBe('too-late');
    expect(await cancel(9000)).toBeNull();
    expect((await getDoc(invite)).data()).toEqual({ emails: [] });
  });

  test('go when whoever was laid off is hired back, and stay when they come after the lay-off', async () => {
    const { owner, pin } = await found(server.connect);
    const ann = await join(server.connect, owner);
    const invite = doc(owner.firestore, `CompanyEmailInvites/${pin}`);
    const setDeleted = async (deleted: boolean | null) => {
      await update(ref(owner.database), { [`CompaniesUsers/${pin}/${ann.uid}/deleted`]: deleted });
      await server.idle();
      return (await getDoc(invite)).data()?.emails;
    };
    await setDeleted(true);
    await setDoc(invite, { emails: [ann.email] });
    expect(await setDeleted(true)).toEqual([ann.email]);
    expect(await setDeleted(null)).toEqual([]);
  });

  test('end when a company sends them to everybody', async () => {
    const { owner, pin } = await found(server.connect);
    const { countUse } = await import('../shared/limits');
    for (let i = 0; i < 299; i++) await countUse('invitesOf', pin, 300);
    await setDoc(doc(owner.firestore, `CompanyEmailInvites/${pin}`), { emails: ['s1@many.test', 's2@many.test'] });
    await server.idle();
    expect((await server.messages()).filter(({ to }) => to.endsWith('@many.test'))).toHaveLength(1);
  });

  test('hold for the invited address only', async () => {
    const { pin } = await found(server.connect);
    const eve = await server.connect();
    expect(await call(eve, 'acceptCompanyEmailInvite', { companyPin: pin, name: 'Eve' })).toBe('link-not-found');
  });
});

test('an invitation link is shared by the admins, ends and can be withdrawn', async () => {
  const { owner, pin } = await found(server.connect);
  const ann = await server.connect();
  const accept = (linkId: string) => call(ann, 'acceptCompanyInviteLink', { linkId, name: 'Ann' });
  expect(await call(owner, 'getCompanyInviteLink', pin)).toBeNull();
  expect(await call(ann, 'createCompanyInviteLink', pin)).toBe('permission-denied');

  const [one, other] = await Promise.all([linkOf(owner), linkOf(owner)]);
  expect(one).toBe(other);
  expect(await call(owner, 'getCompanyInviteLink', pin)).toEqual({
    uid: one,
    link: expect.stringMatching(`/company_invite\\?deep_link_value=company_invite&deep_link_sub1=${one}$`),
    expiry: expect.any(Number),
  });
  const { firestore } = await import('../shared/firebase');
  const hour = 3_600_000;
  await firestore.doc(`CompanyInviteLinks/${one}`).update({ expiry: Date.now() + hour });
  const sharedAgain = await call(owner, 'createCompanyInviteLink', pin);
  expect(sharedAgain).toMatchObject({ uid: one });
  expect(sharedAgain).toEqual(await call(owner, 'getCompanyInviteLink', pin));
  expect((sharedAgain as CompanyInviteLink).expiry).toBeGreaterThan(Date.now() + 6 * 24 * hour);
  // Else whoever was laid off could come back under another address as long as others are invited.
  await firestore.doc(`CompanyInviteLinks/${one}`).update({ begun: Date.now() - 8 * 24 * hour });
  expect(await linkOf(owner)).not.toBe(one);

  await firestore.doc(`CompanyInviteLinks/${one}`).update({ expiry: Date.now() });
  expect(await accept(one)).toBe('link-expired');
  expect(await linkOf(owner)).not.toBe(one);
  await firestore.doc(`CompanyInviteLinks/${one}`).delete();
  expect(await accept(one)).toBe('link-not-found');
  for (const odd of ['a/b', '__a__']) expect(await accept(odd)).toBe('link-not-found');
});

test('with the invitation link that the office deactivates ends that of the week before', async () => {
  const { owner, pin } = await found(server.connect);
  const { firestore } = await import('../shared/firebase');
  const before = await linkOf(owner);
  await firestore.doc(`CompanyInviteLinks/${before}`).update({ begun: 1 });
  await deleteDoc(doc(owner.firestore, `CompanyInviteLinks/${await linkOf(owner)}`));
  await server.idle();
  const eve = await server.connect();
  expect(await call(eve, 'acceptCompanyInviteLink', { linkId: before, name: 'Eve' })).toBe('link-not-found');
  expect(await call(owner, 'getCompanyInviteLink', pin)).toBeNull();
});
