import { parse } from 'csv-parse/sync';
import type { Locator, Page } from 'playwright-core';
import { expect, vi } from 'vitest';
import { MINUTE_MS } from '@/domain/dates/dates';
import { formatHours } from '@/domain/utils/format';
import en from '@/i18n/tables/en.json';
import { readPdf } from '../backend/functions/documents/testDocuments';
import { expectAccessible } from './accessibility';
import { PHONE, press, setUpSystem } from './demo';
import { closed, download, exportAs, idle, pressInDialog } from './steps';

// What shows first, and what is pressed first, must already be right on a slow line.
const demo = setUpSystem({ demo: true, roundTrip: 600 });
// Two browsers.
vi.setConfig({ testTimeout: 180_000 });

test('an owner stops a timer, pays the period, and takes the mark back in the planner', async () => {
  const [owner, member] = await Promise.all([demo.enter('olivia'), demo.enter('ben', { viewport: PHONE })]);
  await press(member, 'Add Timesheet');
  await pressInDialog(member, 'Clock In');
  await closed(member);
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
  await closed(owner);
  await timer.waitFor({ state: 'detached' });

  const owed = await row.getByText(/^\$/).innerText();
  await button('Mark Paid').click();
  await button('Paid').waitFor();
  expect(await row.getByText(/^\$/).innerText()).toBe(owed);

  await press(owner, 'Prev');
  await button('Mark Paid').waitFor();
  await owner.getByRole('tab').first().click();
  await press(owner, 'Pay Day');
  await button('Mark Paid').waitFor();

  await owner.goto('/employee-planner?employeeId=demo-ben');
  await press(owner, 'Paid');
  await press(owner, 'Yes');
  await owner.getByRole('button', { name: 'Unpaid' }).filter({ hasText: owed }).waitFor();
  await owner.getByRole('button', { name: 'Mark Paid' }).and(idle(owner)).waitFor();
  await expectAccessible(owner);
});

/** "83:05" as the screens write it. */
function inWords(time = ''): string {
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  return formatHours((hours * 60 + minutes) * MINUTE_MS, (key) => (key === 'common:hour_single_letter' ? 'h' : 'm'));
}

test('an owner exports the last period in a layout of their own, and its figures are the same everywhere', async () => {
  const owner = await demo.enter('olivia');
  const rows = owner.getByRole('group').filter({ hasText: 'Show Breakdown' });
  await owner.goto('/manage-pay-period');
  await press(owner, 'Prev');
  // The last period is the one with somebody who was laid off since, a holiday, and leave over its end.
  await rows.filter({ hasText: 'Walter Quinn' }).waitFor();
  const firstShown = (await rows.allInnerTexts()).map((text) => text.replace(/\s+/g, ' '));
  await press(owner, 'Export to email');
  const address = owner.getByRole('textbox', { name: 'Email to this address' });
  await address.fill('books@example');
  await press(owner, 'Export Report');
  await owner.getByText(en.translation.auth_invalid_email).waitFor();
  await address.fill(' books@example.com ');
  await expectAccessible(owner);

  await press(owner, 'Customize report');
  const summary = owner.getByRole('group', { name: 'Employee Summary' });
  await summary.getByRole('button', { name: 'Include the following columns' }).click();
  await summary.getByRole('checkbox', { name: 'Labor Rate' }).click();
  await owner.getByRole('checkbox', { name: 'Work Distribution' }).click();
  await expectAccessible(owner);
  await owner.goBack();
  const csv = await exportAs(owner, 'CSV');
  await expectAccessible(owner);
  await press(owner, 'Back');
  const pdf = await exportAs(owner, 'PDF');

  const outbox = await owner.context().newPage();
  await outbox.goto('/outbox');
  const mail = outbox.getByRole('article').filter({ hasText: 'books@example.com' });
  for (const file of [csv, pdf]) {
    const mailed = await download(outbox, () => mail.getByRole('link', { name: file.name }).click());
    expect(mailed.content.equals(file.content)).toBe(true);
  }
  await outbox.close();

  const lines = parse(csv.content, { bom: true }).map((line) => line.filter((cell) => cell.trim()));
  const lineOf = (title: string) => lines.findIndex(([first]) => first === title);
  const [columns, ...figures] = lines.slice(lineOf('Name'), lineOf('Total') + 1);
  expect(columns).toEqual(['Name', 'Reg Hrs', 'OT Hrs', 'Stat Hrs', 'PTO Hrs', 'Total Hrs', 'PTO Pay', 'Total Pay']);
  expect(lineOf('Work Distribution')).toBe(-1);
  const printed = readPdf(pdf.content).flat().join('|');
  for (const line of figures) expect(printed).toContain(line.join('|'));

  const owed = figures.slice(0, -1).map((line) => `${line[0]} Unpaid ${inWords(line[5])} • ${line[7]}`);
  expect(firstShown.map((text) => owed.find((sum) => text.includes(sum)) ?? text).sort()).toEqual(owed.sort());

  const [firstDay] = /\d{4}-\d\d-\d\d/.exec(csv.name) ?? [];
  const total = figures.at(-1) ?? [];
  await owner.goto(`/planner?date=${firstDay}`);
  await owner.getByRole('button', { name: /\d - /, expanded: false }).click();
  for (const figure of [inWords(total[5]), String(total[7])]) await owner.getByText(figure).first().waitFor();
  await owner.goto(`/employee-planner?employeeId=demo-ben&date=${firstDay}`);
  const ofBen = String(figures.find(([name]) => name === 'Ben Okafor')?.[7]);
  await owner.getByRole('button', { name: 'Mark Paid' }).waitFor();
  expect(await owner.getByRole('button', { name: 'Unpaid' }).innerText()).toContain(ofBen);
});

/** What somebody who looks on sees of an element, frame by frame, until this is asked for. */
async function watch(element: Locator): Promise<() => Promise<string[]>> {
  const seen = await element.evaluateHandle((node: HTMLElement) => {
    const texts: string[] = [];
    const look = () => {
      const text = node.innerText.replace(/\s+/g, ' ');
      if (texts.at(-1) !== text) texts.push(text);
      requestAnimationFrame(look);
    };
    look();
    return texts;
  });
  return () => seen.jsonValue();
}

test('a period with a holiday becomes paid in one step, also for another admin and in the planner', async () => {
  const [owner, admin] = await Promise.all([demo.enter('olivia'), demo.enter('marcus')]);
  const planner = await admin.context().newPage();
  const rowOf = (page: Page) =>
    page.getByRole('group', { name: 'Ben Okafor', exact: true }).filter({ hasText: 'Show Breakdown' });
  for (const page of [owner, admin]) {
    await page.goto('/manage-pay-period');
    await press(page, 'Prev');
    await rowOf(page).waitFor();
  }
  await planner.goto('/employee-planner?employeeId=demo-ben');
  await planner.getByRole('group', { name: 'Calendar' }).getByRole('button', { name: 'Prev' }).click();
  const owed = await rowOf(owner).getByText(/^\$/).innerText();
  const sum = planner.getByRole('button', { name: 'Unpaid' });
  await sum.filter({ hasText: owed }).waitFor();

  const looks = await Promise.all([rowOf(owner), rowOf(admin), sum].map(watch));
  await rowOf(owner).getByRole('button', { name: 'Mark Paid' }).click();
  await Promise.all(
    [sum.filter({ hasText: '$0.00' }), rowOf(admin).getByText('Paid').first()].map((end) => end.waitFor()),
  );
  // Until the records have followed.
  await owner.waitForTimeout(3000);
  const seen = await Promise.all(looks.map((look) => look()));
  const sums = seen.map((texts) => texts.map((text) => text.replace(/.*?(Unpaid|Paid).*?(\$[\d,.]+).*/, '$1 $2')));
  const paid = [`Unpaid ${owed}`, `Paid ${owed}`];
  expect(sums).toEqual([paid, paid, [`Unpaid ${owed}`, 'Unpaid $0.00']]);
});
