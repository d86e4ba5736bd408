import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { PHONE, press, setUpDemo } from './demo';

const demo = setUpDemo();

const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });
async function save(page: Page) {
  await press(page, 'Save');
  await page.getByRole('button', { name: 'Save' }).waitFor({ state: 'detached' });
}

test('two admins keep a task and a group, and neither undoes the other', async () => {
  const [olivia, marcus] = await Promise.all([demo.enter('olivia'), demo.enter('marcus', { viewport: PHONE })]);
  await Promise.all([olivia.goto('/work-day-tasks'), marcus.goto('/work-day-tasks')]);

  await press(olivia, 'Add Task');
  await field(olivia, 'Task name').and(olivia.locator(':focus')).fill('Gutters');
  await olivia.getByRole('checkbox', { name: 'Billable rate' }).click();
  await press(olivia, 'Save');
  await olivia.getByText('Missing Fields').waitFor();
  await press(olivia, /^OK$/i);
  await field(olivia, 'Flat hourly rate').fill('12,5');
  await save(olivia);

  await Promise.all([press(marcus, 'Gutters'), press(olivia, 'Gutters')]);
  expect(await field(marcus, 'Flat hourly rate').inputValue()).toBe('12.50');
  await field(olivia, 'Flat hourly rate').fill('60');
  await save(olivia);
  await field(marcus, 'Task name').fill('Downpipes');
  await save(marcus);
  await press(olivia, 'Downpipes');
  expect(await field(olivia, 'Flat hourly rate').inputValue()).toBe('60.00');

  await press(marcus, 'Task Groups');
  await press(marcus, 'Add Group');
  await field(marcus, 'Task group name').fill('Drainage');
  await press(marcus, 'Add tasks');
  await marcus.getByRole('checkbox', { name: 'Downpipes' }).click();
  await marcus.keyboard.press('Escape');
  await press(marcus, 'Add instruction');
  await save(marcus);
  await marcus.reload();
  await marcus.getByRole('button', { name: /^Drainage ?1 Task$/ }).waitFor();

  await press(olivia, 'Delete');
  await press(olivia, 'Yes');
  await olivia.getByText('Downpipes').waitFor({ state: 'detached' });
});

test('the analytics follow the chosen dates, task and measure', async () => {
  const page = await demo.enter('olivia', { viewport: PHONE });
  await page.goto('/work-day-tasks?view=analytics');
  await press(page, / - .*\d{4}$/);
  await page.getByText('Last 30 Days').click();
  await press(page, 'All tasks');
  await press(page, 'Framing');
  await press(page, 'Duration');
  await page.getByText('Billable cost', { exact: true }).click();

  const dots = page.getByRole('button', { name: /^[^,]+, [^,]+, \$[\d,.]+$/ });
  await page.getByText('Billable cost:').waitFor();
  await expect.poll(() => dots.count()).toBe(8);
  expect(await page.getByText('Duration:').count()).toBe(1);
});
