import type { Page } from 'playwright-core';
import { addDays, startOfMonth, toDay } from '@/domain/dates/dates';
import { expectAccessible } from './accessibility';
import { DESKTOP, PHONE, press, setUpDemo, signIn } from './demo';
import { closed, pickDays, pressApart } from './steps';

const demo = setUpDemo();

// Days of the month that the picker opens on, and so of this policy year.
const first = addDays(startOfMonth(toDay()), 9);
const last = addDays(first, 1);

const tick = (page: Page, name: string | RegExp) => page.getByRole('checkbox', { name }).click();
const button = (page: Page, name: RegExp) => page.getByRole('button', { name });

async function choosePolicy(page: Page, policy: string) {
  await press(page, /^Time Off Policy, /);
  await press(page, policy);
  await closed(page);
}

test.each([
  { viewport: DESKTOP, policy: 'Training' },
  { viewport: PHONE, policy: 'Study' },
])(
  'leave from its policy to its deletion, $viewport.width wide',
  async ({ viewport, policy }) => {
    // Has no other leave, on any day of the year.
    const name = 'Tomasz';
    const [owner, member] = await Promise.all([
      demo.enter('olivia', { viewport }),
      demo.enter(name.toLowerCase(), { viewport }),
    ]);
    const expectBalance = async (days: number, history: RegExp) => {
      await press(member, 'Balances');
      await choosePolicy(member, policy);
      await member.getByText(`${days} Days`, { exact: true }).waitFor();
      await press(member, 'History');
      await member.getByRole('listitem').first().waitFor();
      expect((await member.getByRole('listitem').allTextContents()).join('|')).toMatch(history);
      await expectAccessible(member);
      await member.goBack();
    };

    await owner.goto('/time-off?filter=policies');
    await press(owner, 'Add Policy');
    await owner.getByLabel('Policy name').fill(policy);
    await owner.getByLabel('Yearly balance').fill('1');
    await expectAccessible(owner);
    await press(owner, 'Save');
    await closed(owner);

    // Two days do not fit into a balance of one, until the owner grants two more.
    await member.goto('/time-off?filter=policies');
    await press(member, 'New Request');
    await press(member, policy);
    await pickDays(member, first, last);
    await member.getByText("You don't have enough available balance").waitFor();
    expect(await button(member, /^Submit$/).isDisabled()).toBe(true);
    await press(owner, 'Balances');
    await choosePolicy(owner, policy);
    await tick(owner, name);
    await expectAccessible(owner);
    await press(owner, 'Adjust days');
    await button(owner, /^Add$/).click({ clickCount: 2 });
    await press(owner, 'Confirm');
    await owner.getByRole('checkbox', { name: new RegExp(`^${name}.* 3$`), checked: false }).waitFor();
    await member.getByText('3 Days').waitFor();
    await expectAccessible(member);
    await button(member, /^Submit$/).dblclick();
    await closed(member);
    await expectBalance(1, /^Requested[^|]*-2\|Manually Granted[^|]*\+2$/);

    // The member has the request open while the owner decides it.
    const row = new RegExp(`^${name}.* ${policy} .* Pending$`);
    for (const page of [member, owner]) {
      await press(page, 'Requests');
      await press(page, row);
    }
    await owner.getByLabel('Approval note').fill(' Enjoy ');
    await expectAccessible(owner);
    await press(owner, 'Approved');
    await member.getByRole('dialog').getByText('Approved').waitFor();
    expect(await member.getByLabel('Approval note').inputValue()).toBe('Enjoy');
    await press(member, 'Close');
    await closed(member);
    await expectBalance(1, /^Requested[^|]*-2\|Manually/);

    // The member's planner counts the leave, and its card leads to the timeline.
    await member.goto(`/my-hours?initialDate=${first}`);
    await member.getByText('Timesheets', { exact: true }).first().click();
    if (viewport === PHONE) await press(member, /^Work Day Totals/);
    await member
      .getByText(/^Time Off\s*Duration:\s*8h/)
      .first()
      .waitFor();
    if (viewport === PHONE) await member.keyboard.press('Escape');
    const taken = button(member, new RegExp(`, ${policy}, \\w+ 10th - \\w+ 11th$`));
    await press(member, /^Time off Approved$/);
    await taken.waitFor();
    // It leads there again after another period was looked at.
    await press(member, 'Next');
    await taken.waitFor({ state: 'detached' });
    await member.getByRole('tab').first().click();
    await press(member, /^Time off Approved$/);
    await taken.waitFor();

    await owner.goto(`/time-off?start=${addDays(first, -5)}&end=${addDays(first, 9)}`);
    const bar = button(owner, new RegExp(`^${name}.*, ${policy}, \\w+ 10th - \\w+ 11th$`));
    await bar.waitFor();
    await expectAccessible(owner);
    await bar.click();
    await press(owner, 'Delete');
    await owner.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
    await bar.waitFor({ state: 'detached' });
    await expectBalance(3, /^Request Deleted[^|]*\+2\|Requested[^|]*-2\|Manually/);
  },
  180_000,
);

test('without a connection an adjustment and a delete say that they failed', async () => {
  const page = await demo.open();
  const sockets: { close: () => Promise<void> }[] = [];
  let online = true;
  await page.routeWebSocket(/./, (socket) =>
    online ? void sockets.push(socket, socket.connectToServer()) : socket.close(),
  );
  await signIn(page, 'marcus');
  await page.goto('/time-off?filter=requests');
  await press(page, /^Priya.*Vacation.*Approved$/);
  online = false;
  await Promise.all(sockets.map((socket) => socket.close()));
  const expectFailure = async () => {
    await page.getByText('Something went wrong').waitFor();
    await pressApart(page, /^ok$/i);
    await press(page, 'Close');
    await closed(page);
  };

  await press(page, 'Delete');
  await page.getByRole('alertdialog').getByRole('button', { name: 'Delete' }).click();
  await expectFailure();
  await press(page, 'Balances');
  await tick(page, 'Select All');
  await press(page, 'Adjust days');
  await press(page, 'Confirm');
  await expectFailure();
  expect(await page.getByRole('checkbox', { checked: false }).count()).toBe(0);
});
