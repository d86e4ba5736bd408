/*
 * Drives real browser pages and raw requests against one running system to show who gets into a
 * company and who doesn't. The first two tests walk people through sign-up by link and by e-mail
 * invitation; the last goes past the app and speaks to the server's endpoints itself. All three
 * share one system, and their order counts: addCompany is granted in the first test and refused in
 * the last, after the second has restarted the server with NEW_COMPANIES set to no.
 */
import { httpsCallable } from 'firebase/functions';
import type { Page } from 'playwright-core';
import { createConnect } from '../backend/embeddedFirebase/suite/client';
import {
  beginUpload,
  callFunction,
  commit,
  DOCUMENTS,
  openSocket,
  signUp as makeStranger,
} from '../backend/embeddedFirebase/testing/wire';
import type { CompanyInviteLink } from '@/domain/records/invitations';
import { createCompany, PHONE, press, setUpSystem } from './demo';
import { signUp } from './steps';

const system = setUpSystem();

test('an invitation link leads through the sign-up into the company, from right to left in Arabic', async () => {
  const { functions, uid } = await createConnect({ port: Number(new URL(system.url).port) })();
  // The owner's uid doubles as the company's pin, which is why the next call asks for a link with
  // the uid alone.
  await httpsCallable(functions, 'addCompany')({ pin: uid, owner: uid, name: 'Larkfield' });
  const invite = await httpsCallable<string, CompanyInviteLink>(functions, 'createCompanyInviteLink')(uid);

  const page = await system.open({ locale: 'ar-EG', viewport: PHONE });
  await page.goto(invite.data.link);
  // The page is in Arabic, so the test finds its controls by role and position instead of by their
  // English names.
  await page.getByRole('button').first().click();
  expect(await page.locator('#root [dir]').first().getAttribute('dir')).toBe('rtl');
  await page.getByRole('textbox').fill('ivy@people.test');
  await page.keyboard.press('Enter');
  for (const field of [0, 1]) await page.locator('input[type=password]').nth(field).fill('correct horse');
  await page.keyboard.press('Enter');

  // The address has to change first: the e-mail field of the sign-up is a textbox too, and the
  // name could land in it.
  await page.waitForURL('**/create-company-profile?*');
  await page.getByRole('textbox').fill('Ivy Long');
  await page.keyboard.press('Enter');
  // The tabs show that the person is inside; loading another address earlier could cut off the
  // step that joins the company.
  await page.getByRole('tab').first().waitFor();

  await page.goto('/manage-companies');
  await page.getByText('Larkfield').waitFor();
});

test('once the company stands, its server takes people by invitation only', async () => {
  // Reading the copied link back further down needs the clipboard permissions.
  const nora = await system.open({ permissions: ['clipboard-read', 'clipboard-write'] });
  await nora.goto('/');
  await signUp(nora, 'nora@people.test');
  await press(nora, 'Create a company');
  await createCompany(nora, 'Northgate');
  // Comes after the company was created, because the restarted server turns new ones away, as Eve
  // finds at the end.
  await system.restart({ NEW_COMPANIES: 'no' });

  await nora.goto('/employees');
  await press(nora, 'Add Employee');
  await press(nora, 'Copy invite link');
  // The clipboard is filled by then; reading it sooner could return whatever it held before.
  await nora.getByText('Link copied').waitFor();
  const link = String(await nora.evaluate('navigator.clipboard.readText()'));
  await press(nora, 'Invite by email');
  await nora.getByLabel('Email', { exact: true }).fill('ben@people.test');
  await press(nora, 'Add ben@people.test');
  await press(nora, 'Link Employees');
  await nora.getByText('Invitation sent').waitFor();

  // Max comes by the link and goes straight on to his name. Ben opens the bare address, finds the
  // invitation sent to his e-mail, and has to verify that address before his profile is created.
  const max = await system.open({ viewport: PHONE });
  await max.goto(link);
  await signUp(max, 'max@people.test');
  await enterName(max, 'Max Weber');
  await max.getByRole('tab').first().waitFor();

  const ben = await system.open({ viewport: PHONE });
  await ben.goto('/');
  await signUp(ben, 'ben@people.test');
  await ben.getByRole('button', { name: /Northgate.*Join/ }).click();
  await enterName(ben, 'Ben Okafor');
  await press(ben, 'OK');
  // A second tab in Ben's own context, so that his half-finished profile stays open while the
  // address is verified.
  const outbox = await ben.context().newPage();
  await outbox.goto('/outbox');
  await outbox.goto(String(await outbox.getByRole('link', { name: 'verifyEmail' }).first().getAttribute('href')));
  await outbox.getByText('Verified', { exact: true }).waitFor();
  await outbox.close();
  await press(ben, 'Create Profile');
  await ben.getByRole('tab').first().waitFor();

  const eve = await system.open({ viewport: PHONE });
  await eve.goto('/');
  await signUp(eve, 'eve@people.test');
  await press(eve, 'Create a company');
  await eve.getByText('This server takes people by invitation only').waitFor();
  await press(eve, 'OK');
  await eve.getByText('Create a company').waitFor();
}, 300_000);

test('who was not invited gets no further past the app', async () => {
  const port = Number(new URL(system.url).port);
  const mallory = await makeStranger(port);
  const { uid } = mallory;
  const save = (length: number) => {
    const fields = { text: { stringValue: 'x'.repeat(length) } };
    return commit(port, [{ update: { name: `${DOCUMENTS}/UserSettings/${uid}`, fields } }], mallory);
  };
  // The stranger's own uid serves as pin and owner, so the refusal doesn't come from using
  // somebody else's.
  const company = { pin: uid, owner: uid, name: 'Acme' };
  // Each await ends before the next begins, so the answers stand in the order of the calls.
  const tries = [
    await callFunction(port, 'addCompany', mallory, { data: company }),
    await callFunction(port, 'generateHereOAuthToken', mallory, { data: null }),
    await beginUpload(port, mallory, `Media/${'a'.repeat(36)}-1`),
    await save(2000),
  ];
  expect(tries.map(({ status }) => status)).toEqual([403, 403, 403, 403]);
  // The same account and document as in the refused save, with 100 characters instead of 2000: it
  // is the length that was turned down.
  expect((await save(100)).status).toBe(200);

  const { ask, socket } = await openSocket(port, mallory);
  const register = (device: number) => ask('p', { p: `DeviceTokens/${uid}/${device}`, d: `token ${device}` });
  const answers = [await ask('p', { p: `Companies/${uid}`, d: company })];
  // Five devices are accepted, and 1 again merely overwrites its own entry. Device 6 would be a
  // sixth entry and is denied.
  for (const device of [1, 2, 3, 4, 5, 1, 6]) answers.push(await register(device));
  expect(answers).toEqual(['permission_denied', 'ok', 'ok', 'ok', 'ok', 'ok', 'ok', 'permission_denied']);
  socket.terminate();
});

/**
 * Serves both ways in. The field is looked up without a name, so the wait for the address keeps it
 * from filling a field of the previous screen.
 */
async function enterName(page: Page, name: string): Promise<void> {
  await page.waitForURL('**/create-company-profile?*');
  await page.getByRole('textbox').fill(name);
  await page.keyboard.press('Enter');
}
