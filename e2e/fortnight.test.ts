import { parse } from 'csv-parse/sync';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { MINUTE_MS } from '@/domain/dates/dates';
import { pause } from '@/domain/utils/pause';
import { readPdf } from '../backend/functions/documents/testDocuments';
import { createCompany, PHONE, press, setUpSystem } from './demo';
import {
  button,
  choose,
  closeByBack,
  closed,
  download,
  exportAs,
  idle,
  pickDays,
  plannerRow,
  pressApart,
  pressInDialog,
  repeat,
  say,
  setTime,
  shown,
  signUp,
} from './steps';

/*
 * The browsers keep their own time, in New York, from 26 February to 10 March 2024: with a leap day, the end of a month
 * and the night in which the clocks go forward. Ivy earns $30 an hour, and $45 beyond 40 hours in a week.
 *
 *   Mon 26   7:00 to 18:00, 30 minutes of break   10:30
 *   Tue 27   7:00 to 18:00                        11:00
 *   Thu 29   7:00 to 18:00                        11:00
 *   Fri  1   7:00 to 17:15                        10:15   42:45 in this week, so 2:45 of overtime
 *   Mon  4 and Tue 5, leave                       16:00
 *   Wed  6   7:00 to 15:00, on no job              8:00
 *   Sat  9   22:00 to 6:00, less the lost hour     7:00
 *
 *   Pay      55:00 × $30 + 2:45 × $45 + 16:00 × $30 = $1,650.00 + $123.75 + $480.00 = $2,253.75 for 73:45
 *   The job  47:00 × $30 + 2:45 × $45               = $1,410.00 + $123.75           = $1,533.75 for 49:45
 *   Invoice  the job, $840.00 of slates and 6.5 % on these = $1,533.75 + $840.00 + $54.60 = $2,428.35
 */

const system = setUpSystem();

const JOB = 'Chapel roof';
const winter = (time: string) => Date.parse(`2024-${time}-05:00`);
const summer = (time: string) => Date.parse(`2024-${time}-04:00`);

test('a fortnight of a new company, from its sign-up to pay and invoice', async () => {
  const [nora, ivy] = await Promise.all([
    system.open({ timezoneId: 'America/New_York', permissions: ['clipboard-read', 'clipboard-write'] }),
    system.open({ timezoneId: 'America/New_York', viewport: PHONE }),
  ]);
  for (const page of [nora, ivy]) await page.clock.setSystemTime(winter('02-25T10:00'));
  await setUpCompany(nora);
  await Promise.all([join(ivy, await nora.evaluate('navigator.clipboard.readText()')), addJobAndPolicy(nora)]);
  await setWage(nora);
  await comeBack(nora, winter('02-26T06:00'));
  await planWeek(nora);

  await comeBack(ivy, winter('02-26T06:30'));
  await plannerRow(ivy, 'Schedule 7:00am - 3:00pm').getByText(JOB).waitFor();
  await clockIn(ivy, winter('02-26T07:00'), JOB);
  await clock(ivy, winter('02-26T12:00'), 'Start Break');
  await clock(ivy, winter('02-26T12:30'), 'End Break');
  await clock(ivy, winter('02-26T18:00'), 'Clock Out');
  await work(ivy, winter('02-27T07:00'), winter('02-27T18:00'), JOB);
  await work(ivy, winter('02-29T07:00'), winter('02-29T18:00'), JOB);
  await work(ivy, winter('03-01T07:00'), winter('03-01T17:15'), JOB);

  await comeBack(nora, winter('03-01T17:30'));
  await agreeOnLeave(ivy, nora);
  await work(ivy, winter('03-06T07:00'), winter('03-06T15:00'));
  await work(ivy, winter('03-09T22:00'), summer('03-10T06:00'), JOB);

  await comeBack(nora, summer('03-10T12:00'));
  await press(nora, 'Pay Day');
  const pay = nora.getByRole('group', { name: 'Ivy Long', exact: true });
  await pay.filter({ hasText: /Unpaid\s*73h\s*45m.*\$2,253\.75/ }).waitFor();
  await button(nora, 'Mark Paid').and(idle(nora)).click();
  await button(nora, 'Paid').and(idle(nora)).waitFor();
  await press(ivy, /^Work Day Totals/);
  await pressInDialog(ivy, 'Pay Period');
  await shown(ivy, '$2,253.75');

  await press(nora, 'Export to email');
  await nora.getByRole('textbox', { name: 'Email to this address' }).fill('books@example.com');
  await proveAddress(nora);
  const report = await exportAs(nora, 'CSV');
  expect(report.name).toBe('Timesheets-2024-02-26-to-2024-03-10-Larkfield.csv');
  const lines = parse(report.content, { bom: true }).map((line) => line.filter((cell) => cell.trim()).join(' | '));
  expect(lines).toEqual(
    expect.arrayContaining([
      'Name | Wage | Reg Hrs | OT Hrs | Stat Hrs | PTO Hrs | Total Hrs | PTO Pay | Total Pay',
      'Ivy Long | $30.00 | 55:00 | 2:45 | 0:00 | 16:00 | 73:45 | $480.00 | $2,253.75',
      'Chapel roof | 47:00 | 2:45 | 0:00 | 49:45 | $1,533.75',
      'Vacation | Ivy Long | 0:00 | 16:00 | $480.00',
      '02/29/2024 | Ivy Long | $30.00 | Chapel roof | -- | 11:00 | 0:00 | 0:00 | 11:00 | $330.00',
      '03/09/2024 | Ivy Long | $30.00 | Chapel roof | -- | 7:00 | 0:00 | 0:00 | 7:00 | $210.00',
    ]),
  );

  await sendInvoice(nora);
  await nora.goto('/outbox');
  const invoice = await download(nora, () => nora.getByRole('link', { name: /^Invoice-.*-0001\.pdf/ }).click());
  expect(readPdf(invoice.content).flat()).toEqual(
    expect.arrayContaining(['Noor Aziz', '49h 45m', '$1,533.75', '$840.00', '$54.60', '$2,428.35']),
  );
}, 300_000);

/** Mail to people outside the company waits for it. */
async function proveAddress(page: Page): Promise<void> {
  await press(page, 'Export Report');
  await press(page, 'OK');
  const outbox = await page.context().newPage();
  await outbox.goto('/outbox');
  await outbox.goto(String(await outbox.getByRole('link', { name: 'verifyEmail' }).first().getAttribute('href')));
  await outbox.getByText('Verified', { exact: true }).waitFor();
  await outbox.close();
}

const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true });
const openTab = (page: Page, name: string) => page.getByRole('tab', { name }).click();

async function submit(page: Page, name: string): Promise<void> {
  await pressInDialog(page, name);
  await closed(page);
}

/** Ends with the invitation link on the clipboard. */
async function setUpCompany(page: Page): Promise<void> {
  await page.goto('/');
  await signUp(page, 'nora@people.test');
  await page.getByText('Create a company').click();
  await createCompany(page, 'Larkfield', 'Advanced scheduling');
  await press(page, 'Get Started, 20%');
  await press(page, 'Start setup');
  // A step that cannot be closed stays, too.
  await button(page, 'Bi Weekly').waitFor();
  await closeByBack(page);
  // It offers today as the end of a period.
  await press(page, 'Bi Weekly');
  await press(page, 'Confirm');
  const step = (name: string) => page.getByRole('dialog', { name });
  await step('Time clock settings').getByRole('button', { name: 'Save' }).click();
  await page.getByRole('group', { name: 'Track Overtime' }).getByRole('checkbox').click();
  await step('Payroll settings').getByRole('button', { name: 'Save' }).click();
  await press(page, 'Copy invite link');
  await step("Congrats you're done").waitFor();
  await submit(page, 'Continue');
  await press(page, 'Back');
}

async function join(page: Page, link: string): Promise<void> {
  await page.goto(link);
  await signUp(page, 'ivy@people.test');
  await page.waitForURL('**/create-company-profile?*');
  await page.getByRole('textbox').fill('Ivy Long');
  await page.keyboard.press('Enter');
  await page.getByRole('heading', { name: '25 Sunday' }).waitFor();
}

async function addJobAndPolicy(page: Page): Promise<void> {
  await press(page, 'Clients');
  await press(page, 'Add client');
  await field(page, 'Name').fill('Noor Aziz');
  await field(page, 'Email').fill('noor@people.test');
  await submit(page, 'Save');
  await page.getByText('Noor Aziz').click();
  // The button moves up when they have loaded: a press at that moment is lost.
  await shown(page, 'No invoices');
  await press(page, 'Add Job');
  await field(page, 'Job name or number').fill(JOB);
  await submit(page, 'Save');
  await press(page, 'Back');

  await press(page, 'Time Off');
  await press(page, 'Policies');
  await press(page, 'Add Policy');
  await field(page, 'Policy name').fill('Vacation');
  await field(page, 'Yearly balance').fill('10');
  await submit(page, 'Save');
}

async function setWage(page: Page): Promise<void> {
  await openTab(page, 'Employees');
  await page.getByRole('group', { name: 'Ivy Long' }).getByRole('button', { name: 'Edit' }).click();
  await field(page, 'Hourly Wage').fill('30');
  await submit(page, 'Save');
}

async function planWeek(page: Page): Promise<void> {
  await openTab(page, 'Planner');
  await page.getByRole('heading', { name: '26 Monday' }).waitFor();
  await press(page, 'Add');
  await choose(page, 'Add Schedule');
  await press(page, /^Turn off tips$/i);
  await setTime(page, /^Start time/, '7', 'AM');
  await setTime(page, /^End time/, '3', 'PM');
  await repeat(page);
  for (const name of [/END DATE$/, /March 1,/, 'Close', 'Tuesday', 'Thursday', 'Friday', 'Job']) {
    await pressInDialog(page, name);
  }
  await press(page, JOB);
  await press(page, 'Add employees');
  await page.getByRole('checkbox', { name: 'Ivy Long' }).click();
  await page.keyboard.press('Escape');
  await press(page, 'Publish');
  await closed(page);
}

/** To the app, which has stayed open. Without a screen, no window ever gains the focus by itself. */
async function comeBack(page: Page, time: number): Promise<void> {
  await page.clock.setSystemTime(time);
  await page.evaluate(() => window.dispatchEvent(new Event('focus')));
  // The day changes after the press that could have brought the window back.
  await pause(500);
}

async function work(page: Page, start: number, end: number, job?: string): Promise<void> {
  await clockIn(page, start, job);
  await clock(page, end, 'Clock Out');
}

async function clockIn(page: Page, time: number, job?: string): Promise<void> {
  await comeBack(page, time - 5 * MINUTE_MS);
  await pressApart(page, 'Add Timesheet');
  if (job) {
    await press(page, 'Job');
    await pressInDialog(page, job);
    await button(page, `Job, ${job}`).waitFor();
  }
  await page.clock.setSystemTime(time);
  await submit(page, 'Clock In');
}

async function clock(page: Page, time: number, action: string): Promise<void> {
  await pressApart(page, 'Clock Out');
  await page.getByRole('timer').waitFor();
  await page.clock.setSystemTime(time);
  await submit(page, action);
}

async function agreeOnLeave(member: Page, owner: Page): Promise<void> {
  // Days have passed here, and none on the server: a new connection compares the clocks anew.
  for (const page of [member, owner]) await page.reload();
  await press(member, 'More');
  await press(member, 'Time Off');
  await press(member, 'New Request');
  await press(member, 'Vacation');
  await pickDays(member, '2024-03-04', '2024-03-05');
  await button(member, 'End Date, Mar 5, 2024').waitFor();
  await member.getByRole('button', { name: 'Submit' }).click();
  await closed(member);
  await openTab(member, 'Chat');
  await press(member, /^Team Chat/);
  await say(member, 'May I have Monday and Tuesday off?');

  await openTab(owner, 'Chat');
  await shown(owner, 'May I have Monday and Tuesday off?');
  await say(owner, 'Of course');
  await openTab(owner, 'Planner');
  await press(owner, /^Time Off ?1$/);
  await press(owner, 'Requests');
  await press(owner, /^Ivy Long.* Pending$/);
  await pressInDialog(owner, 'Approved');
  await button(owner, 'Approved').waitFor({ state: 'detached' });
  await submit(owner, 'Close');

  await shown(member, 'Of course');
  await press(member, 'Back');
  await openTab(member, 'My Hours');
}

async function sendInvoice(page: Page): Promise<void> {
  await press(page, 'Invoices');
  await press(page, 'New Invoice');
  await press(page, 'Client');
  await page.getByRole('dialog').getByText('Noor Aziz').click();
  await closed(page);

  await press(page, 'Load labor hours');
  await pressInDialog(page, 'Start Date');
  for (const name of ['Prev', /February 26,/, 'Next', /March 10,/, 'Confirm']) await pressInDialog(page, name);
  await press(page, 'All jobs');
  await pressInDialog(page, JOB);
  await button(page, `Job, ${JOB}`).waitFor();
  await submit(page, 'Confirm');

  await press(page, 'Add line item');
  await field(page, 'Description').fill('Slates');
  await field(page, 'Quantity').fill('600');
  await field(page, 'Subtotal').fill('840');
  await submit(page, 'Confirm');
  await press(page, 'Tax not set up');
  await field(page, 'Tax percent').fill('6.5');
  await submit(page, 'Confirm');

  await press(page, 'Review invoice');
  await shown(page, 'Missing required fields');
  await press(page, 'OK');
  const sender = page.getByRole('group', { name: 'Your details' });
  await sender.getByRole('textbox', { name: 'Name', exact: true }).fill('Nora Lind');
  await sender.getByRole('textbox', { name: 'Email' }).fill('nora@people.test');
  await press(page, 'Review invoice');
  await pressInDialog(page, 'Send invoice');
  await shown(page, 'Invoice sent to noor@people.test');
}
