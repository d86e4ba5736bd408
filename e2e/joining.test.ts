import { httpsCallable } from 'firebase/functions';
import type { Browser } from 'playwright-core';
import { createConnect } from '../backend/embeddedFirebase/suite/client';
import type { CompanyInviteLink } from '@/domain/records/invitations';
import { openBrowser } from './browser';
import { startSystem } from './system';

let system: Awaited<ReturnType<typeof startSystem>>;
let browser: Browser;

beforeAll(async () => {
  [system, browser] = await Promise.all([startSystem(), openBrowser()]);
});
afterAll(async () => {
  await browser?.close();
  await system?.stop();
});

test('an invitation link leads through the sign-up into the company, from right to left in Arabic', async () => {
  const { functions, uid } = await createConnect({ port: Number(new URL(system.url).port) })();
  await httpsCallable(functions, 'addCompany')({ pin: uid, owner: uid, name: 'Larkfield' });
  const invite = await httpsCallable<string, CompanyInviteLink>(functions, 'createCompanyInviteLink')(uid);

  const page = await browser.newPage({ locale: 'ar-EG', viewport: { width: 390, height: 844 } });
  await page.goto(invite.data.link);
  await page.getByRole('button').first().click();
  expect(await page.locator('#root [dir]').first().getAttribute('dir')).toBe('rtl');
  await page.getByRole('textbox').fill('ivy@people.test');
  await page.keyboard.press('Enter');
  for (const field of [0, 1]) await page.locator('input[type=password]').nth(field).fill('correct horse');
  await page.keyboard.press('Enter');

  await page.waitForURL('**/create-company-profile?*');
  await page.getByRole('textbox').fill('Ivy Long');
  await page.keyboard.press('Enter');
  await page.getByRole('tab').first().waitFor();

  await page.goto(`${system.url}/manage-companies`);
  await page.getByText('Larkfield').waitFor();
});
