import type { Page } from 'playwright-core';
import { expectAccessible } from './accessibility';
import { DESKTOP, PHONE, press, setUpDemo, signIn } from './demo';
import { tapLine } from './line';
import { pressApart, rest } from './steps';

const demo = setUpDemo();
const card = (page: Page, name: string) => page.getByRole('region', { name });
const choose = (page: Page, name: string) => page.getByRole('menu').getByText(name).click();
const textFile = (name: string) => ({ name, mimeType: 'text/plain', buffer: Buffer.from(name) });

async function pick(page: Page, name: string, file: string | ReturnType<typeof textFile>): Promise<void> {
  await rest(page);
  // Until the list of files has arrived, a press does nothing.
  const button = page.getByRole('button', { name, exact: true }).and(page.locator('[aria-busy=false]'));
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), button.click()]);
  await chooser.setFiles(file);
}

test.each([
  { viewport: DESKTOP, client: 'Noor Aziz', job: 'Chapel roof' },
  { viewport: PHONE, client: 'Otto Berg', job: 'Boat house' },
])('an owner sets up a client and a job, and an employee works on it at $viewport.width', async (row) => {
  const { viewport, client, job } = row;
  const owner = await demo.enter('olivia', { viewport });
  await owner.goto('/clients');
  await press(owner, 'Add client');
  const focused = owner.locator(':focus');
  await owner.getByRole('textbox', { name: 'Name', exact: true }).and(focused).fill(client);
  await owner.getByRole('textbox', { name: 'Email' }).fill('client@people.test');
  await press(owner, 'Save');
  await owner.getByRole('dialog').waitFor({ state: 'detached' });
  await owner.getByText(client).click();
  await pressApart(owner, 'Add Job');
  await owner.getByLabel('Job name or number').fill(job);
  await pick(owner, 'Add Files', textFile('plan.txt'));
  await press(owner, 'Add instruction');
  await owner.getByLabel('Write instruction details...').fill('Cover the bell');

  // Save is pressed while the picture is still on its way.
  let letPass = () => {};
  const passage = new Promise<void>((resolve) => (letPass = resolve));
  await owner.route(/name=Media/, (route) => passage.then(() => route.continue()));
  await Promise.all([owner.waitForRequest(/name=Media/), pick(owner, 'Attach', 'assets/notification.png')]);
  await press(owner, 'Save');
  letPass();
  await owner.getByRole('group', { name: job }).click();
  await card(owner, 'Instructions').locator('img[src*="Media"]').waitFor({ state: 'attached' });
  await press(owner, 'Add tasks');
  await owner.getByRole('dialog').getByText('Framing').click();
  await owner.keyboard.press('Escape');
  await owner.getByText('Job saved').waitFor();
  await expectAccessible(owner);

  // The owner's editor is open while the employee ticks.
  await press(owner, 'Add instructions');
  await owner.getByLabel('Write instruction details...').nth(1).fill('Sweep up');
  const employee = await demo.enter('ines', { viewport });
  await employee.getByRole('tab', { name: 'Jobs' }).click();
  await employee.getByLabel('Search').fill(job.toUpperCase());
  await expectAccessible(employee);
  await employee.getByRole('group', { name: job }).click();
  await card(employee, 'Tasks').getByText('Framing').waitFor();
  await employee.getByRole('checkbox', { name: 'Cover the bell' }).click();
  await employee.getByRole('checkbox', { name: 'Cover the bell', checked: true, disabled: false }).waitFor();
  await press(owner, 'Save');
  await employee.getByText('Sweep up').waitFor();
  await owner.getByRole('checkbox', { name: 'Cover the bell', checked: true }).waitFor();
  expect(await card(employee, 'Labor Totals').count()).toBe(0);

  await press(employee, 'txt plan');
  const [download] = await Promise.all([employee.waitForEvent('download'), press(employee, 'Download')]);
  expect(download.suggestedFilename()).toBe('plan.txt');

  await press(owner, 'See all');
  await pick(owner, 'Add Files', textFile('plan.txt'));
  await owner.getByRole('button', { name: 'txt plan~1' }).waitFor();
  // An upload that gets nowhere can be given up.
  await owner.route(/name=CompanyFiles/, () => {});
  await pick(owner, 'Add Files', textFile('draft.txt'));
  await expectAccessible(owner);
  await press(owner, 'Cancel');
  await owner.getByRole('dialog').waitFor({ state: 'detached' });
  await press(owner, /All Employees/);
  await choose(owner, 'Admins Only');
  await employee.getByText('Add Files').waitFor({ state: 'detached' });
  await employee.goto(owner.url());
  await employee.getByText('No files uploaded').waitFor();
  await employee.goto('/file-folders');
  await employee.getByText('Safety').waitFor();
  // For a moment the browser still shows what it kept.
  await employee
    .getByText(new RegExp(`${job}|Contracts`))
    .first()
    .waitFor({ state: 'detached' });
});

test('files and pictures that were stored under another address of the server still open', async () => {
  const page = await demo.enter('ben');
  await page.goto('/job-details?jobId=demo-wharf');
  await card(page, 'Instructions').locator(`img[src^="${demo.url}"]`).waitFor({ state: 'attached' });
  await press(page, 'pdf Permit');
  const [download] = await Promise.all([page.waitForEvent('download'), press(page, 'Download')]);
  expect(download.suggestedFilename()).toBe('Permit.pdf');
});

test('addresses open no client screens for an employee without the right', async () => {
  const page = await demo.enter('ben');
  await page.goto('/client?id=demo-harbour');
  await page.getByText('Insufficient Permissions').waitFor();
  await page.goto('/client-settings');
  await page.getByRole('tab', { name: 'Jobs' }).waitFor();
  expect(await page.getByRole('switch').count()).toBe(0);
});

test('the address of a client who is not in the company says so', async () => {
  const page = await demo.enter('olivia');
  await page.goto('/client?id=nobody');
  await page.getByText('Invalid link').waitFor();
});

test('what cannot be saved says so', async () => {
  const page = await demo.open();
  const cutLine = await tapLine(page);
  const expectAlert = async (title = 'Something went wrong') => {
    await page.getByText(title).waitFor();
    await pressApart(page, /^ok$/i);
    await page.getByText(title).waitFor({ state: 'detached' });
  };
  await signIn(page, 'olivia');
  await page.getByRole('tab', { name: 'Jobs' }).click();
  await press(page, 'Control Job Access');
  await page.getByRole('checkbox', { name: 'Enabled' }).click();
  await page.getByRole('checkbox', { name: 'Enabled', checked: true }).waitFor();
  await page.keyboard.press('Escape');
  await page.getByRole('group', { name: 'Wharf Street 18' }).click();
  await card(page, 'Labor Totals').getByText(/^\$/).waitFor();
  await pick(page, 'Add Files', textFile('offer.txt'));
  await press(page, 'txt offer');

  await cutLine();
  await press(page, 'Delete');
  await press(page, 'Yes');
  await expectAlert();
  await page.keyboard.press('Escape');
  await press(page, 'Assign employees');
  await page.getByRole('checkbox', { name: 'Ben Okafor' }).click();
  await expectAlert();
  await page.getByRole('checkbox', { name: 'Ben Okafor', checked: false }).waitFor();
  await page.keyboard.press('Escape');

  await page.getByRole('link', { name: 'Ruth Adler' }).click();
  await press(page, 'More');
  await choose(page, 'Delete');
  await press(page, 'Delete');
  await expectAlert();
  await press(page, 'Back');
  await pressApart(page, 'Back');
  await press(page, 'Clients');
  await press(page, 'Client settings');
  await page.getByRole('switch').click();
  await expectAlert();
  await press(page, 'Back');
  await press(page, 'Files');
  await press(page, 'Add Folder');
  await page.getByLabel('Folder Name').fill('Permits');
  await expectAccessible(page);
  await press(page, 'Create');
  await expectAlert();
  expect(await page.getByLabel('Folder Name').inputValue()).toBe('Permits');
});
