import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { vi } from 'vitest';
import { openStore } from '../store';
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
});
let web: Web;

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

async function post(path: string, body: string): Promise<Record<string, string>> {
  const answer = await (await fetch(`http://127.0.0.1:${web.port}/${path}`, { method: 'POST', body })).json();
  return answer.error ? { error: answer.error.message } : answer;
}
const call = (name: string, body: object) =>
  post(`identitytoolkit.googleapis.com/v1/accounts:${name}`, JSON.stringify(body));
const renew = (token = '') =>
  post('securetoken.googleapis.com/v1/token', `grant_type=refresh_token&refresh_token=${token}`);

let count = 0;
const signUp = () => call('signUp', { email: `p${++count}@people.test`, password: 'secret1' });

test('a refresh token stays good until its successor is used, and a year unused ends it', async () => {
  const { refreshToken: first } = await signUp();
  // The first answer may have been lost on its way.
  await renew(first);
  const { refresh_token: second } = await renew(first);
  const { refresh_token: third, id_token: token = '' } = await renew(second);
  expect(await renew(first)).toEqual({ error: 'TOKEN_EXPIRED' });
  expect(verify(token, {})).toMatchObject({ email: `p${count}@people.test` });
  later(61 * MINUTE);
  expect(verify(token, {})).toBeNull();
  later(364 * DAY);
  const { refresh_token: fourth } = await renew(third);
  later(366 * DAY);
  expect(await renew(fourth)).toEqual({ error: 'TOKEN_EXPIRED' });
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
