/**
 * How long a roofer waits for each answer of her day, on a cheap phone and a slow line. `npx tsx e2e/bench/crew.ts` plays it in
 * the demo company, `PEOPLE=200` in a large one; `SLOWNESS=1` takes this machine as it is.
 */
import type { Page } from 'playwright-core';
import { toDay } from '@/domain/dates/dates';
import { fillCompany } from '../../backend/bench/largeCompany';
import { members, OWNER, PASSWORD } from '../../backend/seed/people';
import { openBrowser } from '../browser';
import { PHONE } from '../demo';
import { seedDemo, startSystem } from '../system';
import { PROBE } from './probe';
import { report, REST } from './report';
import { COMPANY } from './setUp';

const SLOWNESS = Number(process.env.SLOWNESS ?? 6);
const ROUND_TRIP = 600;
const LINE_RATE = 1_500_000;
const ROUNDS = 3;

/** The demo company with 200 people more. */
async function fillLarge(folder: string): Promise<void> {
  // The demo is seeded first; the large company is then added to the same folder, with the demo
  // members' records passed along.
  seedDemo(folder);
  const own = members.map(({ employee }) => [`CompaniesUsers/${OWNER.uid}/${employee.id}`, employee]);
  await fillCompany(folder, { ...COMPANY, timeFormatOption: 'DETAIL' }, toDay(), Object.fromEntries(own), 5);
}

/** What stands on the page, or in its topmost dialog, once a press is answered: patterns of a label or text. */
interface Answer {
  dialog?: string;
  /** Nothing lies over it any more. */
  page?: string;
}

/** A test for the page. What fades out has been answered already, and what is locked has not. */
function isShown({ dialog, page }: Answer): string {
  // A dialog that takes no presses is left out as fading, unless something inside it is fully
  // opaque: then it is locked and still counts as open.
  const open = `[...document.querySelectorAll('[role=dialog]')].filter((one) => getComputedStyle(one).pointerEvents !== 'none' || one.querySelector('[style*="opacity: 1"]'))`;
  // Tests the accessible label first, then the placeholder, then the text. Parts that are busy or
  // inert do not count as an answer. An empty pattern matches anything.
  const has = (
    root: string,
    name = '',
  ) => `[...${root}.querySelectorAll('[aria-label], [role=button], div[dir], textarea')]
    .filter((one) => !one.closest('[aria-busy=true], [inert]'))
    .some((one) => new RegExp(${JSON.stringify(name)}).test(one.getAttribute('aria-label') ?? (one.placeholder || one.textContent)))`;
  // The last open dialog in the document is taken as the topmost. For a page no dialog may be open
  // at all: `{ page: '^Clock Out$' }` stays false while the clock's dialog, which has a button of
  // that name, is still there.
  return dialog
    ? `${open}.slice(-1).some((one) => ${has('one', dialog)})`
    : `${open}.length === 0 && ${has('document', page)}`;
}

async function main(): Promise<void> {
  // Without `PEOPLE` the number is NaN, the comparison is false and the demo company is used.
  const isLarge = Number(process.env.PEOPLE) >= 200;
  const system = await startSystem({ demo: !isLarge, fill: isLarge ? fillLarge : undefined, roundTrip: ROUND_TRIP });
  Object.assign(system.line ?? {}, { rate: LINE_RATE });
  const browser = await openBrowser(system.line?.address);
  const page = await browser.newPage({ viewport: PHONE, baseURL: system.url });
  page.setDefaultTimeout(20_000);
  // Init scripts run in each new document before its own scripts, so the probe is there from the
  // first load on.
  await page.addInitScript(PROBE);
  const times = new Map<string, number[]>();

  // Watches for the answer before acting, so that a quick one is not missed. The answer must not
  // be on show beforehand, or the watcher ends before the press. `pressedAt` is read once the
  // answer is painted and so belongs to this press. The name is the key for the result: "open the
  // clock" occurs twice a round and collects six times in three rounds.
  async function time(name: string, act: (page: Page) => Promise<unknown>, answer: Answer): Promise<void> {
    await page.waitForTimeout(2 * REST);
    const shown = page.evaluate(`probe.painted(() => ${isShown(answer)}).then((at) => at - probe.pressedAt)`);
    await act(page);
    // After 15 seconds the race yields no number, which turns a missing answer into an error with
    // the step's name.
    const taken = await Promise.race([shown, page.waitForTimeout(15_000)]);
    if (typeof taken !== 'number') throw new Error(`"${name}" was not answered.`);
    times.set(name, [...(times.get(name) ?? []), taken]);
  }
  // The last match is taken because a dialog may repeat a name from the page below, as "Clock Out"
  // does.
  const press = (name: string | RegExp) => (on: Page) => on.getByRole('button', { name, exact: true }).last().click();
  const choose = (name: string | RegExp) => (on: Page) => on.getByRole('dialog').last().getByText(name).first().click();
  const openTab = (name: string) => (on: Page) => on.getByRole('tab', { name }).click();

  try {
    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWNESS });
    await page.goto('/');
    await time('Continue with Email', press('Continue with Email'), { dialog: '^username-input$' });
    await page.getByLabel('username-input').fill('aisha@northside.test');
    await time('the address', (on) => on.keyboard.press('Enter'), { dialog: '^password-input$' });
    await page.getByLabel('password-input').fill(PASSWORD);
    await time('the password', (on) => on.keyboard.press('Enter'), { page: '^Northside Roofing' });
    await page.getByText('Northside Roofing').click();
    await time('the company', (on) => on.getByRole('menuitem').first().click(), { page: '^Add Timesheet$' });
    await page.waitForTimeout(6 * REST);
    // A round starts and ends on My Hours with "Add Timesheet" on show, which is what makes it
    // repeatable. A step added in between has to lead back there.
    for (let round = 0; round < ROUNDS; round++) {
      await time('Add Timesheet', press('Add Timesheet'), { dialog: '^Clock In$' });
      await time('Job', press('Job'), { dialog: 'Wharf Street' });
      await time('a job', choose(/Wharf Street 18/), { dialog: '^Clock In$' });
      await time('Clock In', press('Clock In'), { page: '^Clock Out$' });
      await time('open the clock', press('Clock Out'), { dialog: '^Start Break$' });
      await time('Start Task', press(/Start Task$/), { dialog: 'Shingl' });
      await time('a task', choose(/Shingl/), { dialog: '^End task$' });
      await time('Start Break', press('Start Break'), { page: '^Clock Out$' });
      await time('open the break', press('Clock Out'), { dialog: '^End Break$' });
      await time('End Break', press('End Break'), { page: '^Clock Out$' });
      await time('open the clock', press('Clock Out'), { dialog: '^Start Break$' });
      await time('Notes', press(/Notes/), { dialog: 'note' });
      // Typed blindly into whatever has the focus, so the notes must be open and focused by now.
      await page.keyboard.type('Bring the long ladder.');
      await time('close the notes', (on) => on.keyboard.press('Escape'), { dialog: '^Start Break$' });
      await time('Clock Out', press('Clock Out'), { page: '^Add Timesheet$' });
      await time('Chat', openTab('Chat'), { page: '^Team Chat' });
      await time('Team Chat', press(/^Team Chat/), { page: '^Your message' });
      // The number keeps the texts apart: the message of an earlier round is still in the chat and
      // would count as an answer.
      const text = `Round ${round}`;
      await page.getByRole('textbox', { name: 'Your message' }).fill(text);
      await time('a message', (on) => on.keyboard.press('Enter'), { page: `^${text}$` });
      await page.goBack();
      await time('My Hours', openTab('My Hours'), { page: '^Add Timesheet$' });
    }
  } finally {
    // Reported here so that a run that breaks off still shows the times it has collected.
    for (const [name, all] of times) report(name, `${all.map(Math.round).join(', ')} ms`);
    await browser.close();
    await system.stop();
  }
}

void main().then(() => process.exit());
