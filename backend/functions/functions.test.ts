import { applyActionCode, reload, signInWithEmailAndPassword, signOut, confirmPasswordReset } from 'firebase/auth';
import { onValue, ref, set } from 'firebase/database';
import { httpsCallable } from 'firebase/functions';
import { vi } from 'vitest';
import type { Client } from '../embeddedFirebase/suite/types';
import { found } from './companies/testCompany';
import { startTestServer } from './shared/testServer';

const DAY = 86_400_000;
const server = await startTestServer();
afterAll(server.stop);
afterEach(() => vi.unstubAllEnvs());

describe('createEmailLink', () => {
  const ask = ({ functions }: Client, request: object) =>
    httpsCallable(
      functions,
      'createEmailLink',
    )(request).then(
      () => 'sent',
      (error) => error.details?.code ?? error.code,
    );
  const newest = async () => {
    const [{ to, text } = { to: '', text: '' }] = await server.messages();
    const link = new URL(/http\S+/.exec(text)?.[0] ?? 'http://missing');
    const { mode, oobCode = '', ...others } = Object.fromEntries(link.searchParams);
    return { to, path: link.pathname, mode, oobCode, others };
  };

  test('mails links that set a new password and verify addresses', async () => {
    const ann = await server.connect();
    const { auth, email } = ann;
    const { currentUser } = auth;
    if (!currentUser) throw new Error('Nobody is signed in.');

    // In other letters it is still the same address.
    expect(await ask(ann, { email, newEmail: email.toUpperCase(), action: 'verify-change-email' })).toBe('sent');
    const verify = await newest();
    expect(verify).toMatchObject({
      to: email.toUpperCase(),
      path: '/verification',
      others: { deep_link_value: 'verification' },
      mode: 'verifyEmail',
    });
    await applyActionCode(auth, verify.oobCode);
    await reload(currentUser);
    expect(currentUser.emailVerified).toBe(true);

    const newEmail = `new-${email}`;
    expect(await ask(ann, { email, newEmail, action: 'verify-change-email' })).toBe('sent');
    const change = await newest();
    expect(change).toMatchObject({ to: newEmail, mode: 'verifyAndChangeEmail' });
    await applyActionCode(auth, change.oobCode);

    await signOut(auth);
    expect(await ask(ann, { email: newEmail, action: 'reset-password' })).toBe('sent');
    const reset = await newest();
    expect(reset).toMatchObject({ to: newEmail, mode: 'resetPassword' });
    await confirmPasswordReset(auth, reset.oobCode, 'another horse');
    await signInWithEmailAndPassword(auth, newEmail, 'another horse');
    await ann.close();
  });

  test('another address takes a recent sign-in, the own one does not', async () => {
    const ann = await server.connect();
    const { email } = ann;
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 6 * 60_000 });
    const asked = await ask(ann, { email, newEmail: `new-${email}`, action: 'verify-change-email' });
    const own = await ask(ann, { email, newEmail: email, action: 'verify-email' });
    vi.useRealTimers();
    expect([asked, own]).toEqual(['auth/requires-recent-login', 'sent']);
    await ann.close();
  });

  test('tells why there is no link', async () => {
    const [ann, bob] = [await server.connect(), await server.connect()];
    const { email } = ann;
    const refusals: [request: object, code: string][] = [
      [{ email: 'nobody@people.test', action: 'reset-password' }, 'auth/user-not-found'],
      [{ email: 'nobody', action: 'reset-password' }, 'auth/invalid-email'],
      [{ email: bob.email, newEmail: 'x@people.test', action: 'verify-change-email' }, 'auth/user-mismatch'],
      [{ email, newEmail: 'x@people.test', action: 'verify-email' }, 'auth/user-mismatch'],
      [{ email, newEmail: bob.email, action: 'verify-change-email' }, 'auth/email-already-exists'],
      [{ email, action: 'delete-account' }, 'functions/invalid-argument'],
    ];
    for (const [request, code] of refusals) expect(await ask(ann, request)).toBe(code);

    for (let i = 0; i < 5; i++) await ask(ann, { email, action: 'reset-password' });
    expect(await ask(ann, { email: email.toUpperCase(), action: 'reset-password' })).toBe('auth/too-many-requests');
    await signOut(ann.auth);
    expect(await ask(ann, { email, newEmail: email, action: 'verify-email' })).toBe('auth/no-current-user');
    await Promise.all([ann.close(), bob.close()]);
  });
});

describe('the outbox', () => {
  test('keeps a message until it goes out, once, and blanks its link', async () => {
    const { send, sendOutbox } = await import('./outgoing/outbox');
    const { firestore } = await import('./shared/firebase');
    const mail = { channel: 'mail', kind: 'test', to: 'ann@people.test', subject: 'Hello', body: 'Open' } as const;
    const link = 'http://localhost/secret';
    const stored = async () => (await firestore.doc('Outbox/once').get()).data();
    const run = () => sendOutbox.run({ scheduleTime: new Date().toISOString() });
    const sent = async () => (await server.messages()).filter(({ subject }) => subject === 'Hello').length;

    const log = vi.spyOn(console, 'error').mockImplementation(() => {});
    vi.stubEnv('SMTP_URL', 'smtp://127.0.0.1:1');
    expect(await send('once', { ...mail, link })).toBe(false);
    expect(await stored()).toMatchObject({ status: 'waiting', tries: 1, link });
    vi.unstubAllEnvs();
    // The machine's clock was ahead.
    await firestore.doc('Outbox/once').update({ at: Date.now() + DAY });
    await run();
    expect(await stored()).toMatchObject({ status: 'sent', tries: 2, link: '' });
    expect(await send('once', { ...mail, link })).toBe(true);
    await run();
    expect(await sent()).toBe(1);

    vi.stubEnv('SMTP_URL', 'smtp://127.0.0.1:1');
    await send('never', { ...mail, link });
    await run();
    await run();
    // The pauses grow.
    expect((await firestore.doc('Outbox/never').get()).data()).toMatchObject({ status: 'waiting', tries: 2 });
    for (let i = 0; i < 8; i++) {
      await firestore.doc('Outbox/never').update({ at: 0 });
      await run();
    }
    expect((await firestore.doc('Outbox/never').get()).data()).toMatchObject({ status: 'failed', tries: 9, link: '' });
    expect(log).toHaveBeenCalledTimes(10);
    log.mockRestore();
  });

  test('pushes reach the open apps of people with a device', async () => {
    const { send } = await import('./outgoing/outbox');
    const { database: admin } = await import('./shared/firebase');
    const { database, uid, close } = await server.connect();
    const seen: unknown[] = [];
    onValue(ref(database, `Pushes/${uid}`), (snapshot) => seen.push(snapshot.val()));
    await vi.waitFor(() => expect(seen).toEqual([null]));

    await admin.ref(`DeviceTokens/${uid}`).set({ web: 'token' });
    const push = {
      channel: 'push',
      kind: 'test',
      to: [uid, 'nobody'],
      subject: 'In',
      body: 'Ann',
      data: { a: '1' },
    } as const;
    expect(await send('push', { ...push, to: [...push.to] })).toBe(true);
    await vi.waitFor(() => expect(seen.at(-1)).toMatchObject({ title: 'In', body: 'Ann', data: { a: '1' } }));
    expect(await server.messages()).toContainEqual(expect.objectContaining({ channel: 'push', to: uid }));
    await close();
  });
});

test('a limit that was reached while the clock was a day ahead holds for an hour, not for the day', async () => {
  const { countUse } = await import('./shared/limits');
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + DAY });
  expect([await countUse('test', 'ann', 1), await countUse('test', 'ann', 1)]).toEqual([true, false]);
  vi.useRealTimers();
  expect([await countUse('test', 'ann', 1), await countUse('test', 'ann', 1)]).toEqual([true, false]);
});

test('a device belongs to whoever signed in there last', async () => {
  const [ann, bob] = [await server.connect(), await server.connect()];
  const { database } = await import('./shared/firebase');
  const tokens = async () => {
    await server.idle();
    const people = await Promise.all([ann, bob].map(({ uid }) => database.ref(`DeviceTokens/${uid}`).get()));
    return people.map((snapshot) => snapshot.val());
  };
  const register = ({ database: own, uid }: Client, token: string | null) =>
    set(ref(own, `DeviceTokens/${uid}/phone`), token);

  await register(ann, 'one');
  expect(await tokens()).toEqual([{ phone: 'one' }, null]);
  await register(bob, 'one');
  expect(await tokens()).toEqual([null, { phone: 'one' }]);
  await register(bob, 'two');
  await register(ann, 'one');
  expect(await tokens()).toEqual([{ phone: 'one' }, { phone: 'two' }]);
  await Promise.all([ann.close(), bob.close()]);
});

test('nightly upkeep mends access and removes what is over', async () => {
  const { owner, pin } = await found(server.connect);
  const { database, firestore } = await import('./shared/firebase');
  const { checkCompanies, cleanUp } = await import('./upkeep');
  await server.idle();
  const mirror = firestore.doc(`CompanyMembers/${pin}/Members/${pin}`);
  await mirror.update({ role: 'employee' });
  await firestore.doc('CompanyInviteLinks/old').set({ pin, expiry: Date.now() - 31 * 86_400_000 });
  await firestore.doc('CompanyInviteLinks/new').set({ pin, expiry: Date.now() });
  await firestore.doc('Notifications/cleared').set({ userIds: [] });
  await firestore.doc('Notifications/forgotten').set({ userIds: [pin], timestamp: Date.now() - 91 * 86_400_000 });
  await firestore.doc('Notifications/held').set({ userIds: [pin], timestamp: Date.now() - 89 * 86_400_000 });
  const today = new Date().toISOString().slice(0, 10);
  const workDay = { id: 'w', employeeID: pin, date: today, queryDate: today, duration: 1 };
  await database.ref().update({
    [`WorkDaysMaster/${pin}/w`]: workDay,
    [`WorkDays/${pin}/${pin}/w`]: { queryDate: today, updatedAt: 1 },
  });
  await server.idle();
  await database.ref('Limits/test').set({ old: { count: 1, since: 0 }, new: { count: 1, since: Date.now() } });

  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  for (const job of [checkCompanies, cleanUp]) await job.run({ scheduleTime: new Date().toISOString() });
  expect(warn).toHaveBeenCalledWith(expect.stringContaining(pin), pin);
  warn.mockRestore();
  expect((await mirror.get()).data()).toMatchObject({ role: 'owner' });
  expect((await database.ref(`Analytics/${pin}/usage`).get()).val()).toBe(1);
  const idsIn = async (name: string) => (await firestore.collection(name).get()).docs.map(({ id }) => id);
  expect([await idsIn('CompanyInviteLinks'), await idsIn('Notifications')]).toEqual([['new'], ['held']]);
  expect(Object.keys((await database.ref('Limits/test').get()).val())).toEqual(['new']);
  await owner.close();
});

test('the passcode opens test builds only when one is set', async () => {
  const verify = async (code: string) => {
    const headers = { 'Content-Type': 'application/json' };
    const options = { method: 'POST', headers, body: JSON.stringify({ code }) };
    return (await fetch(`${server.url}/api/v1/admin/verify_dev`, options)).json();
  };
  expect(await verify('')).toEqual({ verified: false });
  vi.stubEnv('DEV_PASSCODE', 'open');
  expect(await verify('shut')).toEqual({ verified: false });
  expect(await verify('open')).toEqual({ verified: true });
});
