/*
 * Checks that moving through the app loses neither the focus nor what was typed: with the
 * browser's Back, with a turned screen and with the keyboard. Every test enters the shared demo as
 * one of its people and works on a page of its own. Accessibility is checked at stops along the
 * way, and the last test first creates a second company by raw requests.
 */
import type { Page } from 'playwright-core';
import { vi } from 'vitest';
import { addDays, toDay, weekdayOf } from '@/domain/dates/dates';
import { commit, DOCUMENTS, post, signed, signUp } from '../backend/embeddedFirebase/testing/wire';
import { expectAccessible } from './accessibility';
import { PHONE, press, setUpDemo } from './demo';
import { choose, closeByBack, closed, plannerRow, setTime } from './steps';

const demo = setUpDemo();

/**
 * Matches only while the named button itself holds the focus, so the wait fails if the focus went
 * elsewhere.
 */
const expectFocus = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).and(page.locator(':focus')).waitFor();

test('the browser’s Back closes a dialog, then leaves the screen, and the focus follows', async () => {
  const page = await demo.enter('olivia');
  await page.goto('/settings');
  await press(page, 'Delete Account');
  await page.getByRole('button', { name: 'Delete Account Now' }).waitFor();
  // The new screen takes the focus for its main part first; pressing before that would let it
  // arrive late and upset the later focus checks.
  await page.locator('main:focus').waitFor();
  await press(page, 'Delete Account Now');
  await page.getByRole('alertdialog').waitFor();
  await expectAccessible(page);
  await closeByBack(page);
  await page.getByRole('alertdialog').waitFor({ state: 'detached' });
  // The first Back closed the dialog alone: the screen is the same, and the focus is on the button
  // that had opened it.
  await expectFocus(page, 'Delete Account Now');
  await page.goBack();
  await expectFocus(page, 'Delete Account');
  // The screen that was left is gone from the page and not merely covered.
  expect(await page.getByRole('main').count()).toBe(1);
  await expectAccessible(page);
});

test('what was typed outlasts a turned tablet, and Back asks before it is dropped', async () => {
  const [wide, upright] = [
    { width: 1180, height: 820 },
    { width: 820, height: 1180 },
  ];
  const page = await demo.enter('olivia', { viewport: upright });
  await press(page, 'More');
  await page.getByRole('button', { name: /^Olivia Hart/ }).click();
  const name = page.getByRole('textbox', { name: 'Display Name' });
  await name.fill('Olivia Reed');
  await page.setViewportSize(wide);
  // Waits for the layout of the wide screen; without it the value could be read before anything
  // was rebuilt.
  await page.getByRole('navigation').getByText('Time Off').waitFor();
  expect(await name.inputValue()).toBe('Olivia Reed');

  // The first page of its tab, before which no script could hold the browser.
  const workDay = addDays(toDay(), -21 - ((weekdayOf(toDay()) + 5) % 7));
  // The remainder runs from 0 to 6, so the day lies 21 to 27 days back and falls on the same
  // weekday whenever the test runs. Weekday 2 gives 7 % 7 = 0, thus 21 days; weekday 4 gives 9 % 7
  // = 2, thus 23 days, which is weekday 2 again.
  await page.goto(`/planner?date=${workDay}`);
  await press(page, /^Timesheets/);
  await plannerRow(page, 'Aisha Karim').click({ position: { x: 120, y: 25 } });
  await choose(page, 'Edit Work Day');
  // An edit is needed here, as it is the unsaved change that makes Back ask.
  await setTime(page, /Start time/i, '4', 'AM');
  await closeByBack(page);
  // Browsers let no script hold a second step without a touch, and yet it only closes the question.
  await closeByBack(page);
  await page.getByRole('alertdialog').waitFor({ state: 'detached' });
  // The question was closed without an answer, so the edit is still there and Back has to ask once
  // more.
  await closeByBack(page);
  await press(page, "Don't Save");
  await closed(page);
  await plannerRow(page, 'Aisha Karim').waitFor();
  await page.goBack();
  // The app goes on by itself past the step that it had added for the dialog.
  await page.waitForFunction(() => !history.state?.isSpare);
  // The pattern has no query, so the address with ?date= doesn't satisfy it.
  await page.waitForURL('/planner');

  await page.goto('/company-settings');
  await page.getByLabel('Company Name').fill('Southside Roofing');
  await closeByBack(page);
  await press(page, "Don't Save");
  await page.waitForURL('/planner');

  await page.goto('/company-settings');
  await page.getByLabel('Your Name').fill('Olivia Reed');
  // Leaving by a button asks as Back does, and saving then carries on to the screen that was
  // pressed.
  await press(page, /^Time clock settings/);
  await page.getByRole('alertdialog').getByRole('button', { name: 'Save', exact: true }).click();
  await page.waitForURL('/time-clock-settings');

  await page.goto('/link-employee');
  await page.getByRole('textbox', { name: 'Email' }).fill('ada@northside.test');
  await page.setViewportSize(upright);
  await page.getByRole('navigation').waitFor({ state: 'hidden' });
  expect(await page.getByRole('textbox', { name: 'Email' }).inputValue()).toBe('ada@northside.test');
});

test('a key pressed while the wizard turns its page leaves the page in place', async () => {
  const page = await demo.enter('ben');
  await page.goto('/create-company');
  await page.getByLabel('Company Name').fill('Larkfield');
  await page.keyboard.press('Enter');
  // Comes right after Enter, while the page is still turning: moving the focus now could make the
  // browser scroll the wizard sideways.
  await page.keyboard.press('Tab');
  await page.getByLabel('Your Name').fill('Ben');
  const card = page.getByRole('button', { name: 'Next' });
  // Gives null while the button has no box, which fails the comparison below and is simply tried
  // again.
  const middle = async () => card.boundingBox().then((box) => box && Math.round(box.x + box.width / 2));
  // Polls for up to 20 seconds, since the button passes through other positions until the turn is
  // over.
  await vi.waitFor(async () => expect(await middle()).toBe(720), 20_000);
  await card.click();
  await page.getByText('Freelancer').click();
  await expectAccessible(page);
});

test('the drawer, the list of companies, an invitation and the menu can be used without sight', async () => {
  // Has to come before Ines enters, so that her list holds a company she can join beside the one
  // she belongs to.
  await inviteToNewCompany('ines@northside.test');
  const page = await demo.enter('ines', { viewport: PHONE });
  await page.goto('/settings');
  await page.getByRole('button', { name: 'More', exact: true }).click();
  await page.getByRole('dialog', { name: 'More' }).waitFor();
  await expectAccessible(page);
  await page.goto('/manage-companies');
  await page.getByRole('button', { name: /Acme.*Join/ }).waitFor();
  await expectAccessible(page);
  await press(page, 'Northside Roofing');
  await page.getByRole('menu').getByRole('menuitem').first().waitFor();
  await expectAccessible(page);
});

/**
 * Works without a browser: signs up a fresh account, has it create Acme with its uid as pin, then
 * writes the invited address into the document of that same uid. The invited person needs no link,
 * only the matching e-mail.
 */
async function inviteToNewCompany(email: string): Promise<void> {
  const port = Number(new URL(demo.url).port);
  const owner = await signUp(port);
  // Callable functions expect their argument wrapped in a data field when they are called by plain
  // HTTP.
  const data = JSON.stringify({ data: { pin: owner.uid, owner: owner.uid, name: 'Acme' } });
  await post(port, '/ovanto/us-central1/addCompany', data, { ...signed(owner), 'Content-Type': 'application/json' });
  const fields = { emails: { arrayValue: { values: [{ stringValue: email }] } } };
  await commit(port, [{ update: { name: `${DOCUMENTS}/CompanyEmailInvites/${owner.uid}`, fields } }], owner);
}
