/*
 * Plays the life of an account in a browser against a demo system: signing up, creating or joining
 * a company, the guided set-up, changing the address, leaving and deleting. The tests share one
 * `demo` and sign up under different addresses, so none runs into the account of another.
 * `newAccount` brings a page to the point where a person is signed up but has no company, and the
 * tests go on from there. Second tabs and browsers then check that a change made in one place
 * reaches the others.
 */
import type { Page } from 'playwright-core';
import { expectAccessible } from './accessibility';
import { createCompany, DESKTOP, fillInWizard, PHONE, press, setUpDemo } from './demo';
import { tapLine } from './line';
import { choose, enterAddress, idle, pressApart, rest, signUp } from './steps';

const demo = setUpDemo();

/**
 * Ends only when "Create a company" shows, so the sign-up has gone through. Callers load another
 * address straight away, which could otherwise cut the sign-up off.
 */
async function newAccount(email: string, viewport = DESKTOP): Promise<Page> {
  const page = await demo.open({ viewport });
  await page.goto('/');
  await signUp(page, email);
  await page.getByText('Create a company').waitFor();
  return page;
}

/**
 * Needs a signed-in page. Reaching the login page is the sign that the deletion is over, so
 * callers may use the address again afterwards.
 */
async function deleteAccount(page: Page): Promise<void> {
  await page.goto('/delete-account');
  await press(page, 'Delete Account Now');
  await press(page, 'Yes');
  await page.waitForURL('**/login');
}

test('a stranger becomes the owner of a company, which ends with the account', async () => {
  const page = await newAccount('nora@people.test');
  await page.goto('/create-company');
  await createCompany(page, 'Larkfield');

  await press(page, /^Verify your email/);
  await press(page, 'Verify email');
  await page.getByText('Check your inbox').waitFor();
  await page.goto('/');
  // The reminder has to be seen here first: waiting below for it to be detached would succeed at
  // once if it had never been shown.
  await page.getByText('Verify your email').waitFor();
  // A tab of the same context shares the sign-in of the first page, which is why "Back to app"
  // needs no password further down.
  const outbox = await page.context().newPage();
  await outbox.goto('/outbox');
  const link = await outbox.getByRole('link', { name: 'verifyEmail' }).first().getAttribute('href');
  await outbox.goto(String(link));
  // Without `exact` the text would match any longer one that contains the word, in either case,
  // such as "not verified".
  await outbox.getByText('Verified', { exact: true }).waitFor();
  // The first tab hears of it without a reload.
  await page.getByText('Verify your email').waitFor({ state: 'detached' });
  await press(outbox, 'Back to app');
  // `count` below does not wait, so the app must have rendered its tabs before a count of 0 means
  // anything.
  await outbox.getByRole('tab').first().waitFor();
  expect(await outbox.getByText('Verify your email').count()).toBe(0);
  await outbox.close();

  // Who did not ask for schedules in the wizard can have them later.
  await page.goto('/settings');
  await page.getByRole('switch', { name: 'Schedules', checked: false }).click();
  // Both conditions must hold for the same switch. Loading the planner sooner could interrupt the
  // saving of the setting.
  await page.getByRole('switch', { name: 'Schedules', checked: true }).and(idle(page)).waitFor();
  await page.goto('/planner');
  await press(page, 'Add');
  await choose(page, 'Add Schedule');

  await deleteAccount(page);
  // Being asked to confirm a password is the proof that the address is unknown again; a person
  // with an account signs in with one password, as the tests below do.
  await page.goto('/');
  await enterAddress(page, 'nora@people.test');
  await page.getByLabel('Confirm password').waitFor();
});

// The width is part of the address, so the two runs sign up different people.
test.each([PHONE, DESKTOP])('a new owner is welcomed and led through the set-up, $width wide', async (viewport) => {
  const page = await newAccount(`owner${viewport.width}@people.test`, viewport);
  const dialog = (name: string | RegExp, on = page) => on.getByRole('dialog', { name });
  const confirmPayPeriod = async (on: Page) => {
    await press(on, 'Start setup');
    await press(on, 'Monthly');
    await pressApart(on, 'Confirm');
  };
  await page.getByText('Create a company').click();
  await fillInWizard(page, 'Larkfield');
  await page.getByText('Power up Larkfield operations:').waitFor();
  await expectAccessible(page);
  await press(page, "Let's go!");
  await page.getByRole('button', { name: 'Get Started, 20%' }).waitFor();

  // A step that cannot be saved says so, stays open on the list and can be left.
  const cutOff = await page.context().newPage();
  // The line is tapped before the first load but cut only once the set-up list is open. The page
  // thus starts normally, and it is the saving that fails.
  const cut = await tapLine(cutOff);
  await cutOff.goto('/');
  await press(cutOff, 'Get Started, 20%');
  await cut();
  await confirmPayPeriod(cutOff);
  // No name is given, so the click also fails if the alert offers more than one button.
  await cutOff.getByRole('alertdialog').getByRole('button').click();
  await cutOff.getByRole('alertdialog').waitFor({ state: 'detached' });
  // Closing the dialog by hand shows that it stayed open after the failure.
  await dialog(/pay period/i, cutOff)
    .getByRole('button', { name: 'Close' })
    .click();
  await dialog(/pay period/i, cutOff).waitFor({ state: 'detached' });
  await cutOff.close();

  // The label still says 20%, so the attempt in the cut-off tab has not counted as a step.
  await press(page, 'Get Started, 20%');
  await dialog('Welcome Nora Lind!').waitFor();
  await expectAccessible(page);
  await confirmPayPeriod(page);
  // Switches GPS on within the time clock step; the last line of this test finds the choice again
  // in the settings.
  await dialog(/time clock/i)
    .getByText(/^GPS Location/)
    .click();
  // The locators are looked up when used, so the payroll one may be made before its dialog exists.
  // Each dialog must be gone before the next turn, as both have a button called "Save".
  for (const step of [dialog(/time clock/i), dialog(/payroll/i)]) {
    await step.waitFor();
    await expectAccessible(page);
    await rest(page);
    await step.getByRole('button', { name: 'Save' }).click();
    await step.waitFor({ state: 'detached' });
  }
  await page.waitForURL('**/link-employee?placement=onboarding');
  // Must come before the press on "Copy", because a page may be refused the clipboard without this
  // permission.
  await page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await press(page, /^Copy/);
  await dialog("Congrats you're done").waitFor();
  await expectAccessible(page);
  await press(page, 'Continue');
  await dialog("Congrats you're done").waitFor({ state: 'detached' });

  await press(page, 'Back');
  await page.getByRole('tab').first().waitFor();
  expect(await page.getByText('Get Started').count()).toBe(0);
  await page.goto('/settings');
  await page.getByRole('switch', { name: 'Enable GPS Tracking', checked: true }).waitFor();
});

test('a colleague joins by PIN, changes between companies, leaves one and signs in with a new address', async () => {
  const page = await newAccount('mia@people.test');
  await page.goto('/join-company-pin');
  // Filling in the six digits is enough to join: nothing is pressed before the company appears.
  await page.getByLabel('Enter your PIN').fill('204816');
  await page.getByRole('button', { name: 'Northside Roofing' }).waitFor();

  await page.goto('/create-company');
  await createCompany(page, 'Larkfield');
  await page.getByRole('button', { name: 'Larkfield' }).waitFor();
  await page.goto('/manage-companies');
  await press(page, 'Northside Roofing');
  await page.getByText('Enter company').click();
  await page.getByRole('tab', { name: 'My Hours' }).waitFor();

  await page.goto('/change-email');
  await page.getByLabel('Enter your email').fill('mia.novak@people.test');
  await press(page, 'Confirm Email');
  await page.getByText('Email Updated').waitFor();

  // Collects the frames in which the server denies something. The event reports sockets as they
  // open, so the listener stands before the next `goto`, whose page opens a new one. The array is
  // emptied in place later, since the listener goes on pushing into this same one.
  const refused: string[] = [];
  page.on('websocket', (socket) =>
    socket.on('framereceived', ({ payload }) => String(payload).includes('denied') && refused.push(String(payload))),
  );
  await page.goto('/manage-companies');
  await press(page, 'Northside Roofing');
  await page.getByText('Leave company').click();
  await press(page, 'Yes');
  await pressApart(page, 'Leave company');
  await page.getByRole('button', { name: 'Northside Roofing' }).waitFor({ state: 'detached' });
  await page.getByRole('button', { name: 'Larkfield' }).waitFor();

  await press(page, 'Logout');
  await press(page, 'Yes');
  await page.waitForURL('**/login');
  // On the same page: nothing may be asked for before the sign-in counts.
  refused.length = 0;
  await enterAddress(page, 'mia.novak@people.test');
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Larkfield' }).waitFor();
  // Comparing with an empty list, not a length of 0, prints the denied frames when the test fails.
  expect(refused).toEqual([]);
});

test('an address that was verified in another browser counts when the person comes back', async () => {
  const email = 'samuel@people.test';
  const page = await newAccount(email);
  await page.goto('/join-company-pin');
  await page.getByLabel('Enter your PIN').fill('357902');
  await press(page, /^Verify your email/);
  await press(page, 'Verify email');
  await page.getByText('Check your inbox').waitFor();
  await press(page, 'Back');
  await page.getByRole('tab').first().waitFor();
  const reminder = page.getByRole('button', { name: /^Verify your email/ });
  await reminder.waitFor();

  // This browser does not share the sign-in of the first page, so the person has to enter the
  // address and password again.
  const other = await demo.open();
  await other.goto('/');
  await enterAddress(other, email);
  await other.keyboard.press('Enter');
  // The sign-in must be complete before the outbox replaces the page.
  await other.getByText('Northside Roofing').waitFor();
  await other.goto('/outbox');
  await other.goto(String(await other.getByRole('link', { name: 'verifyEmail' }).first().getAttribute('href')));
  await other.getByText('Verified', { exact: true }).waitFor();

  // Without a screen, no window ever gains or loses the focus.
  await page.evaluate(() => window.dispatchEvent(new Event('focus')));
  await reminder.waitFor({ state: 'detached' });
});
