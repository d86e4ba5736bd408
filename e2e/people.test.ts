import type { Page } from 'playwright-core';
import { DAY_MS } from '@/domain/dates/dates';
import { expectAccessible } from './accessibility';
import { DESKTOP, PHONE, press, setUpDemo, signIn } from './demo';
import { tapLine } from './line';

const demo = setUpDemo();
const row = (page: Page, name: string) => page.getByRole('group', { name });

async function hire(page: Page, name: string): Promise<void> {
  for (const place of [row(page, name), page.getByRole('alertdialog')]) {
    await place.getByRole('button', { name: 'Hire', exact: true }).click();
  }
}

test.each([
  { viewport: DESKTOP, name: 'Ben Okafor', email: 'Ivy@people.test' },
  { viewport: PHONE, name: 'Daniel Cho', email: 'Max@people.test' },
])('an owner invites, promotes, lays off and hires back at $viewport.width', async ({ viewport, name, email }) => {
  const page = await demo.enter('olivia', { viewport, permissions: ['clipboard-read', 'clipboard-write'] });
  await page.getByRole('tab', { name: 'Employees' }).click();
  await press(page, 'Add Employee');
  await press(page, 'Copy invite link');
  await page.getByText('Link copied').waitFor();
  expect(await page.evaluate('navigator.clipboard.readText()')).toContain(`${demo.url}/company_invite?`);
  await expectAccessible(page);

  await press(page, 'Invite by email');
  await page.getByLabel('Email', { exact: true }).fill('wrong@people.test');
  await press(page, 'Add wrong@people.test');
  // The field has the focus again: the first backspace marks the address, the second takes it away.
  await page.keyboard.press('Backspace');
  await page.keyboard.press('Backspace');
  await page.getByRole('button', { name: 'wrong@people.test' }).waitFor({ state: 'detached' });
  await page.keyboard.type('ines@northside.test');
  await page.keyboard.press('Enter');
  await page.keyboard.type(email);
  await press(page, 'Link Employees');
  await page.getByText("1 Invitation didn't send").waitFor();
  await press(page, 'View pending email invites');
  await press(page, email.toLowerCase());
  await page.getByRole('menuitem', { name: 'Cancel invite' }).click();
  await page.getByRole('button', { name: email }).waitFor({ state: 'detached' });

  await page.goto('/employees');
  const edit = () => row(page, name).getByRole('button', { name: 'Edit' }).click();
  await edit();
  await page.getByLabel('Hourly Wage').fill('44');
  await press(page, /^Role/);
  await press(page, 'Office');
  await page.getByRole('checkbox', { name: /^Admin/ }).click();
  await press(page, 'Save');
  await page.getByText('Edit User').waitFor({ state: 'detached' });
  await expectAccessible(page);
  await edit();
  await press(page, 'Layoff');
  await press(page, 'Yes');
  await page.getByText('Edit User').waitFor({ state: 'detached' });
  expect(await row(page, name).count()).toBe(0);

  if (viewport === PHONE) await press(page, 'More');
  await press(page, 'Laid Off Employees');
  await row(page, name).getByRole('button').first().click();
  await page.getByText(/At least .* are not marked paid/).waitFor();
  await press(page, 'Cancel');
  await hire(page, name);
  await row(page, name).waitFor({ state: 'detached' });
  await page.goBack();
  await edit();
  expect(await page.getByLabel('Hourly Wage').inputValue()).toBe('44.00');
  await page.getByRole('button', { name: 'Role, Office' }).waitFor();
  await page.getByRole('checkbox', { name: /^Admin/, checked: true }).waitFor();
});

test('the planner of somebody who is gone says so', async () => {
  const page = await demo.enter('olivia');
  await page.goto('/employee-planner?employeeId=nobody');
  await page.getByText('This person is no longer in the company').waitFor();
});

test('an expired link is asked for anew, and neither a refused copy nor a failed hiring passes for done', async () => {
  const page = await demo.open();
  const cutLine = await tapLine(page);
  const expired = { uid: 'old', link: 'https://old.test/', expiry: 1 };
  await page.route('**/getCompanyInviteLink', (route) => route.fulfill({ json: { result: expired } }));
  await page.addInitScript(`
    navigator.clipboard.writeText = async (text) => { window.offered = text; throw new Error('denied'); };
    navigator.clipboard.write = async () => { throw new Error('denied'); };
    document.execCommand = () => false;`);
  await signIn(page, 'olivia');
  await page.getByRole('tab', { name: 'Employees' }).click();
  await press(page, 'Add Employee');
  await page.getByText('Link expires in 0 seconds').waitFor();
  await press(page, 'Copy invite link');
  await page.getByText('Did not generate link').waitFor();
  expect(await page.getByText('Link copied').count()).toBe(0);
  expect(await page.evaluate('window.offered')).toContain(demo.url);

  await page.goBack();
  await row(page, 'Grace Mbeki').getByRole('button', { name: 'Edit' }).click();
  await press(page, 'Layoff');
  await press(page, 'Yes');
  await press(page, 'Laid Off Employees');
  await cutLine();
  await hire(page, 'Grace Mbeki');
  await page.getByText('Something went wrong').waitFor();
});

test('a link that another admin has deactivated is not handed on', async () => {
  const page = await demo.open({ permissions: ['clipboard-read', 'clipboard-write'] });
  const gone = { uid: 'gone', link: 'https://gone.test/', expiry: Date.now() + 100.5 * DAY_MS };
  await page.route('**/getCompanyInviteLink', (route) => route.fulfill({ json: { result: gone } }));
  await signIn(page, 'olivia');
  await page.getByRole('tab', { name: 'Employees' }).click();
  await press(page, 'Add Employee');
  await page.getByText('Link expires in 100 days').waitFor();
  await press(page, 'Copy invite link');
  await page.getByText('Link copied').waitFor();
  expect(await page.evaluate('navigator.clipboard.readText()')).toContain(`${demo.url}/company_invite?`);
});
