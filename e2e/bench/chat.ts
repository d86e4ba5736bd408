/**
 * The team chat of 200 people with 1,000 messages loaded, in Chromium. `npx tsx e2e/bench/chat.ts`
 */
import { execSync } from 'node:child_process';
import { symlink } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { arrayUnion, doc, updateDoc } from 'firebase/firestore';
import type { Page } from 'playwright-core';
import { TEAM_CHAT_ID } from '@/domain/constants';
import type { ChatMessage } from '@/domain/records/chat';
import type { Client } from '../../backend/embeddedFirebase/suite/types';
import { startTestServer } from '../../backend/functions/shared/testServer';
import { OWNER } from '../../backend/seed/people';
import { report, reportAll, reportLongTasks, REST } from './report';
import { withBrowsers } from './setUp';

const MESSAGES = `Bulletin/${OWNER.uid}/Messages`;
const LOADED = 1000;
const PAGE = 20;

const field = (page: Page) => page.getByRole('textbox', { name: 'Your message' });

/** Everybody has read every message, which makes each about 6 kB. */
async function fillChat(people: readonly Client[]): Promise<void> {
  // Imported while running, because `main` starts the test server first and the module should load
  // after that.
  const { database, firestore } = await import('../../backend/functions/shared/firebase');
  const members = people.map(({ uid }, index) => [uid, { id: uid, name: `Person ${index}` }]);
  await database.ref(`CompaniesUsers/${OWNER.uid}`).update(Object.fromEntries(members));
  // Read back from the database, so the seeded members count as readers along with the 200 new
  // people.
  const readBy = [OWNER.uid, ...Object.keys((await database.ref(`CompaniesUsers/${OWNER.uid}`).get()).val())];
  // Index 0 is the newest and each further message is an hour older, so message 24 is a day old.
  // One page more than `LOADED` is written, which leaves something to load even at the end. The
  // texts repeat their sentence one to nine times, so the rows differ in height.
  for (let index = 0; index < LOADED + PAGE; index++) {
    const message: ChatMessage = {
      id: `message${index}`,
      chatId: TEAM_CHAT_ID,
      senderId: people[index % people.length]?.uid ?? OWNER.uid,
      createdAt: Date.now() - index * 3_600_000,
      messageType: 'text',
      messageData: `Line ${index}. ${'The scaffold comes at noon. '.repeat(1 + (index % 9))}`,
      readBy,
    };
    await firestore.doc(`${MESSAGES}/${message.id}`).set(message);
  }
}

/** The time from Enter in one browser to the first frame with the message in the other. */
async function measureDelivery(name: string, sender: Page, reader: Page): Promise<void> {
  const times: number[] = [];
  for (let run = 0; run < 21; run++) {
    // The time makes the text unique, so the reader's page cannot find it in an earlier message.
    const text = `Line ${Date.now()}.`;
    await field(sender).fill(text);
    await sender.waitForTimeout(REST);
    // Starts watching before Enter is pressed and is awaited afterwards; started later, it could
    // miss the first frame. The result is the difference between times taken in two pages, so both
    // must count from the same origin.
    const shown = reader.evaluate(
      (wanted) => window.probe.painted(() => document.body.textContent.includes(wanted)),
      text,
    );
    await sender.keyboard.press('Enter');
    times.push((await shown) - (await sender.evaluate(() => window.probe.pressedAt)));
  }
  reportAll(`a message until another browser shows it, ${name}`, times);
}

async function measurePages(page: Page): Promise<void> {
  const button = page.getByRole('button', { name: 'Load earlier messages' });
  const lines = page.getByText(/^Line \d+\./);
  const [times, jumps]: [number[], number[]] = [[], []];
  await page.mouse.move(900, 400);
  // The chat opens with 20 messages and each press adds 20, so 49 presses, at 20 to 980 loaded,
  // end at 1,000.
  for (let loaded = PAGE; loaded < LOADED; loaded += PAGE) {
    await page.mouse.wheel(0, -100_000);
    await page.waitForTimeout(REST / 2);
    // The topmost line serves as the mark: it should stand at the same height once older messages
    // have been put above it.
    const anchor = page.getByText(await lines.evaluateAll(findTopmost));
    const before = await anchor.boundingBox();
    await button.click();
    const begin = Date.now();
    await button.and(page.locator('[aria-busy=false]')).waitFor();
    times.push(Date.now() - begin);
    await page.waitForTimeout(REST / 2);
    // A mark that has left the page counts as an infinite jump, so losing it cannot pass for
    // standing still.
    jumps.push(Math.abs(((await anchor.boundingBox())?.y ?? Infinity) - (before?.y ?? 0)));
  }
  reportAll('a page of older messages', times);
  report('the list moves meanwhile', `at most ${Math.max(...jumps)} px`);
}

/** Rows are recycled, so their order in the page says nothing. */
const findTopmost = (lines: Element[]) =>
  lines.sort((a, b) => a.getBoundingClientRect().y - b.getBoundingClientRect().y)[0]?.textContent ?? '';

async function measureInput(page: Page): Promise<void> {
  await reportLongTasks('scrolling 12,000 px', page, async () => {
    for (let step = 0; step < 120; step++) {
      await page.mouse.wheel(0, 100);
      await page.waitForTimeout(16);
    }
  });
  // Scrolling has left the newest messages out of sight, so the list returns to them before typing
  // is measured.
  await page.getByRole('button', { name: /newest/i }).click();
  await field(page).focus();
  await reportLongTasks('typing', page, () => page.keyboard.type('Who has the key to the gate?', { delay: 60 }));
}

/**
 * Expects the field to be focused and filled by the caller: Enter sends that text, and the message
 * it creates gets the read marks.
 */
async function measureReadMarks(page: Page, people: readonly Client[]): Promise<void> {
  await page.keyboard.press('Enter');
  await page.waitForTimeout(3 * REST);
  // A handle keeps the map inside the page. The props are compared by identity below, which a copy
  // sent to this process would lose.
  const before = await page.evaluateHandle(() => window.probe.bubbles());
  // The message just sent is recognised by having no readers yet. The caller closes the other
  // browser beforehand, whose open chat could mark it as read.
  const id = await page.evaluate(() => [...window.probe.bubbles()].find(([, { message }]) => !message.readBy)?.[0]);
  await reportLongTasks(`${people.length} read marks, ten a second`, page, async () => {
    for (const { uid, firestore } of people) {
      // People write through their own connections, and `arrayUnion` adds one id without replacing
      // those already there.
      await updateDoc(doc(firestore, `${MESSAGES}/${id}`), { readBy: arrayUnion(uid) });
      await page.waitForTimeout(100);
    }
    await page.waitForFunction(
      ([marked, count]) => window.probe.bubbles().get(marked)?.message.readBy?.length === count,
      [id ?? '', people.length] as const,
    );
  });
  // A bubble with a new props object counts as rendered again. If the marks touched only their own
  // message, this would begin with "1 of".
  const renewed = await page.evaluate(
    (old) => [...window.probe.bubbles()].filter(([key, props]) => old.get(key) !== props).length + ` of ${old.size}`,
    before,
  );
  report('bubbles rendered for them', renewed);
}

async function main(): Promise<void> {
  // The server delivers the app from `dist` through the link made below, so the build has to come
  // first.
  execSync('npm run build:web', { stdio: 'ignore' });
  const serveApp = (folder: string) => symlink(resolve('dist'), join(folder, 'website'));
  const server = await startTestServer(undefined, serveApp);
  const openChat = async (page: Page) => {
    await page.goto('/chat');
    await page.getByText('Line 0.').waitFor();
    return page;
  };
  try {
    await (await import('../../backend/seed/seed')).seed();
    const people: Client[] = [];
    while (people.length < 200) people.push(await server.connect());
    await fillChat(people);
    // Lets the server finish what the filling set off, so that it does not slow the measured part.
    await server.idle();

    await withBrowsers(server.url, async (enter) => {
      const [sender, reader] = [await openChat(await enter('marcus')), await openChat(await enter('olivia'))];
      await measureDelivery('one page loaded', sender, reader);
      await measurePages(reader);
      await measureInput(reader);
      await measureDelivery('1,000 loaded', sender, reader);
      await sender.close();
      await field(reader).fill('Who has the key to the gate?');
      await measureReadMarks(reader, people);
    });
    await Promise.all(people.map((person) => person.close()));
  } finally {
    await server.stop();
  }
}

// Exits explicitly, so connections that are still open cannot keep the process alive.
void main().then(() => process.exit());
