import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createUserWithEmailAndPassword } from 'firebase/auth';
import { vi } from 'vitest';
import { pause } from '@/domain/utils/pause';
import { openStore } from '../store';
import { openServices } from '../suite/client';
import { listen, type Web } from '../web';
import { createAuth, type ActionMail } from './index';

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;
const folder = mkdtempSync(join(tmpdir(), 'auth-'));
const store = openStore(folder);
const mails: ActionMail[] = [];
const { handle, verify } = createAuth({
  store,
  project: 'ovanto',
  developerIds: [],
  isInternal: () => false,
  testAccounts: false,
  sendMail: (mail) => void mails.push(mail),
  actionLink: (code) => code,
  onSignInsEnded: async () => whileSignInsEnd?.(),
});
let web: Web;
let whileSignInsEnd: (() => Promise<void>) | undefined;

beforeAll(async () => {
  web = await listen({ host: '127.0.0.1', port: 0, mayCall: () => true, handlers: [handle], connect: () => {} });
});
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'] }));
afterEach(() => void vi.useRealTimers());
afterAll(async () => {
  await web.close();
  store.close();
  rmSync(folder, { recursive: true });
});

const later = (milliseconds: number) => vi.setSystemTime(Date.now() + milliseconds);

async function post(path: string, body: string, headers = {}): Promise<Record<string, string>> {
  const answer = await (await fetch(`http://127.0.0.1:${web.port}/${path}`, { method: 'POST', body, headers })).json();
  return answer.error ? { error: answer.error.message } : answer;
}
const call = (name: string, body: object, network = '203.0.113.7') =>
  post(`identitytoolkit.googleapis.com/v1/accounts:${name}`, JSON.stringify(body), { 'x-forwarded-for': network });
const renew = (token = '') =>
  post('securetoken.googleapis.com/v1/token', `grant_type=refresh_token&refresh_token=${token}`);

let count = 0;
const signUp = () => call('signUp', { email: `p${++count}@people.test`, password: 'secret1' });

test('a refresh token stays good for a year after its last use', async () => {
  const { refreshToken = '' } = await signUp();
  const { refresh_token: same, id_token: token = '' } = await renew(refreshToken);
  expect(same).toBe(refreshToken);
  expect(verify(token, {})).toMatchObject({ email: `p${count}@people.test` });
  later(61 * MINUTE);
  expect(verify(token, {})).toBeNull();
  later(364 * DAY);
  expect(await renew(refreshToken)).toHaveProperty('id_token');
  later(364 * DAY);
  expect(await renew(refreshToken)).toHaveProperty('id_token');
  later(366 * DAY);
  expect(await renew(refreshToken)).toEqual({ error: 'TOKEN_EXPIRED' });
});

test('many new accounts at once keep nobody from signing in', async () => {
  await signUp();
  const signIn = () => call('signInWithPassword', { email: `p${known}@people.test`, password: 'secret1' });
  const known = count;
  let made = 0;
  const flood = Promise.all(Array.from({ length: 12 }, () => signUp().then(() => made++)));
  expect(await signIn()).toHaveProperty('idToken');
  expect(made).toBeLessThan(6);
  await flood;
});

test('one line makes a thousand accounts a day at most, in however many networks', async () => {
  const signUpFrom = (line: string, index: number, password = 'secret1') =>
    call('signUp', { email: `q${line}${index}@people.test`, password }, `2001:db8:${line}:${index}::5`);
  // Too short a password counts, and takes no work.
  for (let index = 0; index < 1000; index++) await signUpFrom('9', index, 'short');
  expect(await signUpFrom('9', 1000)).toEqual({ error: 'TOO_MANY_ATTEMPTS_TRY_LATER' });
  expect(await signUpFrom('a', 0)).toHaveProperty('idToken');
});

test.each([
  ['one account in many networks of a line', 'flood', 'secret1', (index: number) => `2001:db8:7:${index}::5`],
  ['one account on many lines', 'flood', 'secret1', (index: number) => `198.51.100.${index}`],
  ['wrong passwords from many lines', 'flood', 'forgotten', (index: number) => `198.51.101.${index}`],
  ['wrong passwords for her own account', 'ann', 'forgotten', (index: number) => `2001:db8:8:${index}::5`],
])('nobody waits to sign in for %s', async (_, whose, password, addressOf) => {
  const [{ email: ann }, { email: flood }] = [await signUp(), await signUp()];
  let answered = 0;
  const tries = Array.from({ length: 12 }, async (_unused, index) => {
    await call('signInWithPassword', { email: whose === 'ann' ? ann : flood, password }, addressOf(index));
    answered++;
  });
  while (answered < 2) await pause(5);
  expect(await call('signInWithPassword', { email: ann, password: 'secret1' }, '203.0.113.9')).toHaveProperty(
    'idToken',
  );
  expect(answered).toBeLessThan(6);
  await Promise.all(tries);
});

test('codes expire, and do not verify an address that came later', async () => {
  const { email = '', idToken } = await signUp();
  const codeOf = (kind: string) => mails.findLast((mail) => mail.kind === kind)?.code;
  await call('sendOobCode', { requestType: 'PASSWORD_RESET', email });
  await call('sendOobCode', { requestType: 'VERIFY_EMAIL', idToken });
  await call('update', { idToken, email: `new-${email}` });
  expect(await call('update', { oobCode: codeOf('VERIFY_EMAIL') })).toEqual({ error: 'INVALID_OOB_CODE' });
  later(61 * MINUTE);
  const reset = { oobCode: codeOf('PASSWORD_RESET'), newPassword: 'secret2' };
  expect(await call('resetPassword', reset)).toEqual({ error: 'EXPIRED_OOB_CODE' });
});

const codeFor = (kind: string, to: string) => mails.findLast((mail) => mail.kind === kind && mail.to === to)?.code;

test('a forgotten password proves the address that its code went to, and no other', async () => {
  const { email = '', idToken } = await signUp();
  await call('sendOobCode', { requestType: 'PASSWORD_RESET', email });
  const oobCode = codeFor('PASSWORD_RESET', email);
  await call('update', { idToken, email: `invited-${email}` });
  expect(await call('resetPassword', { oobCode, newPassword: 'secret2' })).toEqual({ error: 'INVALID_OOB_CODE' });
  expect(await call('signInWithPassword', { email: `invited-${email}`, password: 'secret1' })).toMatchObject({
    emailVerified: false,
  });
});

test('a new password from the mail stands, whatever somebody else who was signed in sends meanwhile', async () => {
  const { email = '', idToken } = await signUp();
  await call('sendOobCode', { requestType: 'PASSWORD_RESET', email });
  const oobCode = codeFor('PASSWORD_RESET', email);
  await Promise.all([
    call('resetPassword', { oobCode, newPassword: 'secret2' }),
    ...[3, 4, 5].map((number) => call('update', { idToken, password: `secret${number}` })),
  ]);
  expect(await call('signInWithPassword', { email, password: 'secret2' })).toMatchObject({ email });
});

test('who tried a forgotten password too often signs in with the new one at once, also if another network set it', async () => {
  const { email = '' } = await signUp();
  for (let count = 0; count < 10; count++) await call('signInWithPassword', { email, password: 'forgotten' });
  const answer = await call('signInWithPassword', { email, password: 'secret1' });
  expect(answer).toEqual({ error: 'TOO_MANY_ATTEMPTS_TRY_LATER' });
  await call('sendOobCode', { requestType: 'PASSWORD_RESET', email });
  const oobCode = codeFor('PASSWORD_RESET', email);
  await call('resetPassword', { oobCode, newPassword: 'secret2' }, '198.51.100.7');
  expect(await call('signInWithPassword', { email, password: 'secret2' })).toMatchObject({ email });
});

test('a new password ends the sign-ins of other devices, and not that of its own, whose answer may be lost', async () => {
  const { email = '', idToken, refreshToken: own } = await signUp();
  const other = await call('signInWithPassword', { email, password: 'secret1' });
  expect(await call('update', { idToken, password: 'secret2' })).toMatchObject({ email });
  const { id_token: token = '' } = await renew(own);
  expect(verify(token, {})).toMatchObject({ email });
  expect(await renew(other.refreshToken)).toEqual({ error: 'TOKEN_EXPIRED' });
});

test('an app that opens again before it has the answer to its new password stays signed in, others do not', async () => {
  const { email = '', idToken } = await signUp();
  const other = await call('signInWithPassword', { email, password: 'secret1' });
  await call('update', { idToken, password: 'secret2' });
  expect(await call('lookup', { idToken })).toMatchObject({ users: [{ email }] });
  expect(await call('lookup', { idToken: other.idToken })).toEqual({ error: 'TOKEN_EXPIRED' });
  await call('sendOobCode', { requestType: 'PASSWORD_RESET', email });
  await call('resetPassword', { oobCode: codeFor('PASSWORD_RESET', email), newPassword: 'secret3' });
  expect(await call('lookup', { idToken })).toEqual({ error: 'TOKEN_EXPIRED' });
});

test('a tab that renews the sign-in while another sets a new password stays signed in', async () => {
  const { idToken, refreshToken } = await signUp();
  let renewed = {};
  whileSignInsEnd = async () => void (renewed = await renew(refreshToken));
  await call('update', { idToken, password: 'secret2' });
  whileSignInsEnd = undefined;
  expect(renewed).toHaveProperty('id_token');
});

test('a sign-in with the old password does not outlive a new one that is set meanwhile', async () => {
  const { email = '' } = await signUp();
  await call('sendOobCode', { requestType: 'PASSWORD_RESET', email });
  const [, late] = await Promise.all([
    call('resetPassword', { oobCode: codeFor('PASSWORD_RESET', email), newPassword: 'secret2' }),
    call('signInWithPassword', { email, password: 'secret1' }),
  ]);
  expect(late).toEqual({ error: 'INVALID_PASSWORD' });
});

test('a new password from the mail also ends a sign-in that has changed it within the same second', async () => {
  const { email = '', idToken } = await signUp();
  await call('sendOobCode', { requestType: 'PASSWORD_RESET', email });
  const intruder = await call('update', { idToken, password: 'secret2' });
  await call('resetPassword', { oobCode: codeFor('PASSWORD_RESET', email), newPassword: 'secret3' });
  expect(await renew(intruder.refreshToken)).toEqual({ error: 'TOKEN_EXPIRED' });
});

test('who keeps asking for new tokens pushes out only their own oldest sign-ins', async () => {
  const [{ refreshToken: other }, { idToken, refreshToken: first }] = [await signUp(), await signUp()];
  let last = '';
  for (let change = 0; change < 50; change++) {
    ({ refreshToken: last = '' } = await call('update', { idToken, displayName: `${change}` }));
  }
  expect(await renew(first)).toEqual({ error: 'TOKEN_EXPIRED' });
  for (const kept of [last, other]) expect(await renew(kept)).toHaveProperty('id_token');
});

test('the tabs of a browser sign out neither another device nor one of them that has slept', async () => {
  const { email, refreshToken: phone } = await signUp();
  const { refreshToken: browser } = await call('signInWithPassword', { email, password: 'secret1' });
  for (let hour = 0; hour < 60; hour++) {
    const { refresh_token: next } = await renew(browser);
    await renew(next);
  }
  for (const kept of [browser, phone]) expect(await renew(kept)).toHaveProperty('id_token');
});

test('only an address that was proven can take the account back, and hears of few changes', async () => {
  const { email = '', idToken } = await signUp();
  const changed = await call('update', { idToken, email: `new-${email}` });
  expect(codeFor('RECOVER_EMAIL', email)).toBeUndefined();

  let token = changed.idToken;
  for (let change = 0; change < 5; change++) {
    await call('sendOobCode', { requestType: 'VERIFY_EMAIL', idToken: token });
    await call('update', { oobCode: codeFor('VERIFY_EMAIL', `new-${email}`) });
    ({ idToken: token } = await call('update', { idToken: token, email }));
    ({ idToken: token } = await call('update', { idToken: token, email: `new-${email}` }));
  }
  expect(mails.filter(({ kind }) => kind === 'RECOVER_EMAIL').map(({ to }) => to)).toEqual(
    Array.from({ length: 3 }, () => `new-${email}`),
  );
});

test('a link to another address ends with the sign-ins, and the way back from such a change does not', async () => {
  const { email = '', idToken: found } = await signUp();
  const askFor = (newEmail: string, idToken = found) =>
    call('sendOobCode', { requestType: 'VERIFY_AND_CHANGE_EMAIL', idToken, newEmail });
  const setPassword = async (to: string) => {
    await call('sendOobCode', { requestType: 'PASSWORD_RESET', email: to });
    await call('resetPassword', { oobCode: codeFor('PASSWORD_RESET', to), newPassword: 'secret2' });
  };
  await askFor(`thief-${email}`);
  await setPassword(email);
  const theirs = codeFor('VERIFY_AND_CHANGE_EMAIL', `thief-${email}`);
  expect(await call('update', { oobCode: theirs })).toEqual({ error: 'INVALID_OOB_CODE' });

  const { idToken } = await call('signInWithPassword', { email, password: 'secret2' });
  await askFor(`new-${email}`, idToken);
  await call('update', { oobCode: codeFor('VERIFY_AND_CHANGE_EMAIL', `new-${email}`) });
  await setPassword(`new-${email}`);
  expect(await call('update', { oobCode: codeFor('RECOVER_EMAIL', email) })).toMatchObject({ email });
});

test('who has taken the account back does not lose it again to an address that it had in between', async () => {
  const { email = '', idToken } = await signUp();
  await call('sendOobCode', { requestType: 'VERIFY_EMAIL', idToken });
  await call('update', { oobCode: codeFor('VERIFY_EMAIL', email) });
  const [first, second] = [`thief-${email}`, `thief2-${email}`];
  for (const newEmail of [first, second]) {
    await call('sendOobCode', { requestType: 'VERIFY_AND_CHANGE_EMAIL', idToken, newEmail });
    await call('update', { oobCode: codeFor('VERIFY_AND_CHANGE_EMAIL', newEmail) });
  }
  const goBack = (to: string) => call('update', { oobCode: codeFor('RECOVER_EMAIL', to) });
  expect(await goBack(email)).toMatchObject({ email });
  expect(await goBack(first)).toEqual({ error: 'INVALID_OOB_CODE' });
});

test('nobody gets many mails, however many accounts ask for them', async () => {
  const answers = [];
  for (let person = 0; person < 6; person++) {
    const { idToken } = await signUp();
    const asked = { requestType: 'VERIFY_AND_CHANGE_EMAIL', idToken, newEmail: 'stranger@people.test' };
    answers.push((await call('sendOobCode', asked)).error);
  }
  expect(answers).toEqual([...Array.from({ length: 5 }), 'TOO_MANY_ATTEMPTS_TRY_LATER']);
});

test('address, password and account need a recent sign-in, names do not', async () => {
  const { idToken } = await signUp();
  later(6 * MINUTE);
  const tooOld = { error: 'CREDENTIAL_TOO_OLD_LOGIN_AGAIN' };
  expect(await call('update', { idToken, email: 'other@people.test' })).toEqual(tooOld);
  expect(await call('update', { idToken, password: 'secret2' })).toEqual(tooOld);
  expect(await call('delete', { idToken })).toEqual(tooOld);
  const renamed = await call('update', { idToken, displayName: 'Ann' });
  expect(renamed).toMatchObject({ displayName: 'Ann' });
  expect(await call('delete', { idToken: renamed.idToken })).toEqual(tooOld);
});

test('made-up accounts are for test machines only', async () => {
  const postBody = `id_token=${encodeURIComponent('{"sub":"1"}')}&providerId=google.com`;
  expect(await call('signInWithIdp', { postBody })).toEqual({ error: 'OPERATION_NOT_ALLOWED' });
});

test('an app that opens with an old token, or while the server stops, stays signed in', async () => {
  const { auth, close } = openServices(web, 'opening');
  const { user } = await createUserWithEmailAndPassword(auth, 'ann@people.test', 'secret1');
  // At its start the SDK signs out after every other failure.
  const lostLine = { code: 'auth/network-request-failed' };
  // As when its clock was set back.
  Object.assign(Reflect.get(user, 'stsTokenManager'), { expirationTime: Infinity });
  later(61 * MINUTE);
  await expect(user.reload()).rejects.toMatchObject(lostLine);
  await user.getIdToken(true);
  await user.reload();
  web.refuseNew();
  await expect(user.reload()).rejects.toMatchObject(lostLine);
  await close();
});
