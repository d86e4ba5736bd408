import type { Page } from 'playwright-core';
import { expect, vi } from 'vitest';
import { expectAccessible } from './accessibility';
import { PHONE, press, setUpDemo } from './demo';

const demo = setUpDemo();
// Two browsers.
vi.setConfig({ testTimeout: 180_000 });

const idle = (page: Page) => page.locator(':not([aria-busy=true])');

async function pressInDialog(page: Page, name: string): Promise<void> {
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name, exact: true }).and(idle(page)).click();
  await dialog.waitFor({ state: 'detached' });
}

test('an owner stops a timer, pays the period, and takes the mark back in the planner', async () => {
  const [owner, member] = await Promise.all([demo.enter('olivia'), demo.enter('ben', { viewport: PHONE })]);
  await press(member, 'Add');
  await pressInDialog(member, 'Clock In');
  await owner.goto('/manage-pay-period');
  const ofBen = owner.getByRole('group', { name: 'Ben Okafor', exact: true });
  const row = ofBen.filter({ hasText: 'Show Breakdown' });
  const timer = ofBen.filter({ hasNotText: 'Show Breakdown' });
  const button = (name: string) => row.getByRole('button', { name, exact: true }).and(idle(owner));
  await timer.waitFor();
  await expectAccessible(owner);

  await button('Mark Paid').click();
  await owner.getByText('There is an active timer running').waitFor();
  await press(owner, 'OK');
  await timer.click({ position: { x: 120, y: 25 } });
  await pressInDialog(owner, 'Clock Out');
  await timer.waitFor({ state: 'detached' });

  const owed = await row.getByText(/^\$/).innerText();
  await button('Mark Paid').click();
  await button('Paid').waitFor();
  expect(await row.getByText(/^\$/).innerText()).toBe(owed);

  await owner.goto('/employee-planner?employeeId=demo-ben');
  await press(owner, 'Paid');
  await owner.getByRole('button', { name: 'Unpaid' }).filter({ hasText: owed }).waitFor();
  await owner.getByRole('button', { name: 'Mark Paid' }).and(idle(owner)).waitFor();
  await expectAccessible(owner);
});
