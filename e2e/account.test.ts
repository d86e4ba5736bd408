import type { Browser, Page } from 'playwright-core';
import { openBrowser } from './browser';
import { createCompany, press } from './demo';
import { startSystem } from './system';

let system: Awaited<ReturnType<typeof startSystem>>;
let browser: Browser;

beforeAll(async () => {
  [system, browser] = await Promise.all([startSystem({ demo: true }), openBrowser()]);
});
afterAll(async () => {
  await browser?.close();
  await system?.stop();
});

const password = 'correct horse';

async function enterAddress(page: Page, email: string): Promise<void> {
  await page.goto(system.url);
  await press(page, 'Continue with Email');
  await page.getByLabel('username-input').fill(email);
  await page.keyboard.press('Enter');
  await page.getByLabel('password-input').fill(password);
}

async function signUp(email: string): Promise<Page> {
  const context = await browser.newContext({ viewport: { width: 1440, height: 900 } });
  context.setDefaultTimeout(20_000);
  const page = await context.newPage();
  await enterAddress(page, email);
  await page.getByLabel('Confirm password').fill(password);
  await page.keyboard.press('Enter');
  await page.getByText('Create a company').waitFor();
  return page;
}

async function deleteAccount(page: Page): Promise<void> {
  await page.goto(`${system.url}/delete-account`);
  await press(page, 'Delete Account Now');
  await press(page, 'Yes');
  await page.waitForURL('**/login');
}

test('a stranger becomes the owner of a company, which ends with the account', async () => {
  const page = await signUp('nora@people.test');
  await page.goto(`${system.url}/create-company`);
  await createCompany(page, 'Larkfield');

  await press(page, /^Verify your email/);
  await press(page, 'Verify email');
  await page.getByText('Check your inbox').waitFor();
  await page.goto(system.url);
  await page.getByText('Verify your email').waitFor();
  const outbox = await page.context().newPage();
  await outbox.goto(`${system.url}/outbox`);
  const link = await outbox.getByRole('link', { name: 'verifyEmail' }).first().getAttribute('href');
  await outbox.goto(String(link));
  await outbox.getByText('Verified', { exact: true }).waitFor();
  // The first tab hears of it without a reload.
  await page.getByText('Verify your email').waitFor({ state: 'detached' });
  await press(outbox, 'Back to app');
  await outbox.getByRole('tab').first().waitFor();
  expect(await outbox.getByText('Verify your email').count()).toBe(0);
  await outbox.close();

  await deleteAccount(page);
  await enterAddress(page, 'nora@people.test');
  await page.getByLabel('Confirm password').waitFor();
});

test('a colleague joins by PIN, changes between companies, leaves one and signs in with a new address', async () => {
  const page = await signUp('mia@people.test');
  await page.goto(`${system.url}/join-company-pin`);
  await page.getByLabel('Enter your PIN').fill('204816');
  await page.getByRole('button', { name: 'Northside Roofing' }).waitFor();

  await page.goto(`${system.url}/create-company`);
  await createCompany(page, 'Larkfield');
  await page.getByRole('button', { name: 'Larkfield' }).waitFor();
  await page.goto(`${system.url}/manage-companies`);
  await press(page, 'Northside Roofing');
  await page.getByText('Enter company').click();
  await page.getByRole('tab', { name: 'My Hours' }).waitFor();

  await page.goto(`${system.url}/change-email`);
  await page.getByLabel('Enter your email').fill('mia.novak@people.test');
  await press(page, 'Confirm Email');
  await page.getByText('Email Updated').waitFor();

  await page.goto(`${system.url}/manage-companies`);
  await press(page, 'Northside Roofing');
  await page.getByText('Leave company').click();
  await press(page, 'Yes');
  await press(page, 'Leave company');
  await page.getByRole('button', { name: 'Northside Roofing' }).waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Larkfield' }).waitFor();

  await press(page, 'Logout');
  await press(page, 'Yes');
  await page.waitForURL('**/login');
  await enterAddress(page, 'mia.novak@people.test');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Larkfield' }).waitFor();
});
