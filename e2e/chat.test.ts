/*
 * Drives browser pages through the chat, where a step taken by one person is mostly confirmed by
 * waiting for its effect on the page of another. The small helpers on top wrap recurring steps and
 * wait until a menu, dialog or list has settled, so that the tests can chain them without pauses.
 * Where timing matters, a test holds back the stream of chats with holdChats, or cuts the
 * connection, before the step that is to be caught half-way.
 */
import { EventEmitter, once } from 'node:events';
import { readFileSync } from 'node:fs';
import type { Locator, Page } from 'playwright-core';
import { expect, vi } from 'vitest';
import { expectAccessible } from './accessibility';
import { createCompany, DESKTOP, PHONE, press, setUpDemo, signIn } from './demo';
import { closeByBack, say } from './steps';

// Three browsers at once.
vi.setConfig({ testTimeout: 180_000 });

const demo = setUpDemo();

const picture = { name: 'roof.png', mimeType: 'image/png', buffer: readFileSync('assets/icon.png') };

/**
 * The same text can stand in more than one place, such as a list and the open conversation, and a
 * click fails on a locator that matches several elements, so the first is taken. The match is by
 * substring: 'Plank 1' also finds 'Plank 10'.
 */
const message = (page: Page, text: string) => page.getByText(text).first();
/**
 * The unread mark is part of the button's name, so this press also demands that the mark is there.
 * The title goes into the pattern unescaped and must not hold characters with a meaning in it.
 */
const openUnread = (page: Page, title: string) => press(page, new RegExp(`^${title} ?Unread$`));
const gone = (locator: Locator) => locator.waitFor({ state: 'detached' });
const pictureIn = (page: Page, source: string) => page.locator(`img[src*="${source}"]`).waitFor({ state: 'attached' });

async function enterChat(name: string, viewport?: typeof PHONE): Promise<Page> {
  const page = await demo.enter(name, viewport && { viewport });
  await page.goto('/chat');
  await page.getByRole('button', { name: /^Team Chat/ }).waitFor();
  return page;
}

/**
 * The listener for the file chooser is set up before the click that opens it. Registered
 * afterwards, it could miss the event and wait until it times out.
 */
async function sendPicture(page: Page): Promise<void> {
  await press(page, /^Attach/);
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('menuitem').first().click();
  await (await chooser).setFiles(picture);
}

async function choose(page: Page, text: string, option: string): Promise<void> {
  await message(page, text).click();
  await page.getByRole('menuitem', { name: option }).click();
  await gone(page.getByRole('menu'));
}

async function startChat(page: Page, ...names: string[]): Promise<void> {
  await press(page, 'Direct Messages');
  for (const name of names) await page.getByRole('checkbox', { name }).click();
  await press(page, 'Start');
  await gone(page.getByRole('dialog'));
}

/** Keeps the page from hearing of chats. The answer lets all of it through. */
async function holdChats(page: Page): Promise<() => void> {
  const line = new EventEmitter();
  // Held requests hang on this one promise. Once it is fulfilled, a later request passes through
  // the same route without delay, so the route can stay in place and a second release changes
  // nothing.
  const isFree = once(line, 'free');
  await page.route(/Firestore\/Listen/, (route) => isFree.then(() => route.continue()));
  return () => void line.emit('free');
}

test('three people talk in the team chat, a group and the chat of a task', async () => {
  const [olivia, ben, aisha] = await Promise.all([enterChat('olivia'), enterChat('ben', PHONE), enterChat('aisha')]);

  await say(olivia, 'Pizza at noon');
  await message(aisha, 'Pizza at noon').waitFor();
  await openUnread(ben, 'Team Chat');
  await message(ben, 'Pizza at noon').click();
  await press(ben, '🔥');
  await press(aisha, /^🔥 ?1$/);
  await olivia.getByRole('button', { name: /^🔥 ?2$/ }).waitFor();
  await choose(olivia, 'Pizza at noon', 'Mark as announcement');
  await choose(olivia, 'Pizza at noon', 'Edit Message');
  await olivia.getByRole('dialog').getByRole('textbox').fill('Pizza at one');
  await press(olivia, 'Save');
  await press(aisha, 'Announcements, Unread');
  await aisha.getByRole('dialog').getByText('Pizza at one').waitFor();
  await aisha.keyboard.press('Escape');
  await aisha.getByRole('button', { name: 'Announcements', exact: true }).waitFor();
  await expectAccessible(ben);
  await press(ben, 'Back');

  await startChat(olivia, 'Ben Okafor', 'Aisha Karim');
  await sendPicture(olivia);
  await press(olivia, 'More: Ben Okafor, Aisha Karim');
  await olivia.getByText('Change chat name').click();
  await olivia.getByRole('textbox', { name: 'Chat name' }).fill(' Chimney ');
  await press(olivia, 'Confirm');
  await Promise.all([openUnread(aisha, 'Chimney'), openUnread(ben, 'Chimney')]);
  await Promise.all([pictureIn(aisha, 'ChatMedia'), pictureIn(ben, 'ChatMedia')]);
  await olivia.getByRole('img', { name: 'Read by all' }).waitFor();
  await expectAccessible(olivia);

  // Only the address names the task: its people come from the schedule.
  const release = await holdChats(ben);
  await ben.goto('/task-chat?chatId=demo-roofers-2&instructionType=schedule&scheduleId=demo-roofers-week');
  // Sent before the chat has loaded.
  await say(ben, 'We need a second tarp');
  release();
  await message(ben, 'Cover the open side').waitFor();
  await openUnread(aisha, 'Cover the open side at the end of the day');
  await message(aisha, 'We need a second tarp').waitFor();
  await choose(ben, 'We need a second tarp', 'Delete Message');
  await press(ben, 'Yes');
  await gone(message(aisha, 'We need a second tarp'));

  await aisha.reload();
  await message(aisha, 'Task Chat').waitFor();
});

test('the chat of a task shows the task also to who has not joined it yet', async () => {
  const page = await demo.enter('grace');
  await page.goto('/chat?chat=demo-roofers-1');
  await message(page, 'Check the scaffold before you climb').waitFor();

  // What is sent while the chat is still being looked up is meant for it, not for the team.
  const release = await holdChats(page);
  await page.reload();
  await say(page, 'I bring the key');
  release();
  await message(page, 'Check the scaffold before you climb').waitFor();
  await message(page, 'I bring the key').waitFor();
});

test("in a narrow browser, Back closes the conversation first, and the app's own button leaves no step behind", async () => {
  const page = await demo.enter('ines', { viewport: PHONE });
  const back = page.getByRole('button', { name: 'Back', exact: true });
  // A trial click makes the checks of a click, such as visible, steady and not covered, but does
  // not press. So this tells that the conversation is really in front, and the history stays as it
  // was.
  const showsChat = async () => {
    await page.waitForURL(/\/chat\?chat=team_chat$/);
    await back.click({ trial: true });
  };
  const showsList = async () => {
    await page.waitForURL(/\/chat$/);
    await page.getByRole('button', { name: /^Team Chat/ }).click({ trial: true });
  };
  await page.getByRole('tab', { name: /chat/i }).click();
  await press(page, /^Team Chat/);
  await showsChat();
  await press(page, /^Announcements/);
  await page.getByRole('dialog').waitFor();
  await closeByBack(page);
  await gone(page.getByRole('dialog'));
  await showsChat();
  await page.goBack();
  await showsList();
  await page.goForward();
  await showsChat();
  await back.click();
  await showsList();
  // If the app's button had added an entry instead of going back, this step would return to the
  // conversation. It has to reach the page that came before the list.
  await page.goBack();
  await page.waitForURL(/\/my-hours/);

  // A tablet that is turned upright keeps what is being typed. Beside the list the chat needed no step.
  await page.setViewportSize(DESKTOP);
  await page.getByRole('tab', { name: /chat/i }).click();
  await press(page, /^Team Chat/);
  await page.waitForURL(/chat=team_chat$/);
  const field = page.getByRole('textbox', { name: 'Your message' });
  await field.fill('The gutters');
  await page.setViewportSize(PHONE);
  // Once the window is narrow the list is in front, so the chat is opened again. The locator is
  // looked up anew at each use, so the value read below is that of the field now on the page.
  await press(page, /^Team Chat/);
  await showsChat();
  expect(await field.inputValue()).toBe('The gutters');
  await page.goBack();
  await showsList();

  // So it does with the new text of a sent message.
  await page.setViewportSize(DESKTOP);
  await choose(page, 'Please check your hours', 'Edit Message');
  const editor = page.getByRole('dialog').getByRole('textbox');
  await editor.fill('Please check them today');
  await page.setViewportSize(PHONE);
  await gone(page.getByRole('dialog'));
  await press(page, /^Team Chat/);
  expect(await editor.inputValue()).toBe('Please check them today');
});

test('a direct chat begun offline arrives once after a reload, with its picture', async () => {
  const [sofia, jonas] = await Promise.all([enterChat('sofia'), enterChat('jonas')]);
  await startChat(sofia, 'Jonas Lind');
  await sofia.context().setOffline(true);
  await say(sofia, 'The beam is cracked');
  await sendPicture(sofia);
  // Counting starts at 0, so nth(1) waits for two marks: one for the text and one for the picture.
  await sofia.getByRole('img', { name: 'Pending' }).nth(1).waitFor();

  // What shows as pending is on the device, so the page may close at once.
  await sofia.goto('about:blank');
  // The connection returns while the app is not open on this page, so what reaches Jonas has to be
  // sent by the page loaded next, out of what the device kept.
  await sofia.context().setOffline(false);
  await sofia.goto('/chat');
  await press(sofia, /^Jonas Lind/);

  await openUnread(jonas, 'Sofia Reyes');
  await pictureIn(jonas, 'ChatMedia');
  await sofia.getByRole('img', { name: 'Read by all' }).nth(1).waitFor();
  for (const page of [sofia, jonas]) expect(await page.getByText('The beam is cracked').count()).toBe(1);
  expect(await jonas.locator('img[src*="ChatMedia"]').count()).toBe(1);

  // Another device of his does not know of it yet.
  const other = await demo.enter('jonas');
  const release = await holdChats(other);
  await other.goto('/chat');
  // Not awaited yet: its last step waits for the dialog to close, which may depend on the chats
  // still held back. The checked box shows that the choice was made before the release. The old
  // message must then appear, so the existing chat is the one that opens.
  const started = startChat(other, 'Sofia Reyes');
  await other.getByRole('checkbox', { name: 'Sofia Reyes', checked: true }).waitFor();
  release();
  await started;
  await message(other, 'The beam is cracked').waitFor();
});

test('a chat opened anew shows its newest message, no keyboard covers it, and what one uncovers counts as seen', async () => {
  const [sofia, jonas] = await Promise.all([enterChat('sofia'), enterChat('jonas', { ...PHONE, height: 440 })]);
  await startChat(sofia, 'Jonas Lind');
  for (let count = 1; count <= 9; count++) await say(sofia, `Plank ${count}`);
  await openUnread(jonas, 'Sofia Reyes');
  const newest = message(jonas, 'Plank 9');
  const toNewest = jonas.getByRole('button', { name: 'Newest messages' });
  // A list that has just opened may still bring itself to its end.
  const readUp = () => expect.poll(() => newest.evaluate(scrollUp).then(() => toNewest.isVisible())).toBe(true);
  // Each attempt scrolls again and then looks for the button, until a scroll holds. Jonas then
  // leaves while he reads further up, so the chat has an old place to which it must not return.
  await readUp();
  await press(jonas, 'Back');
  await say(sofia, 'Plank 10');
  await openUnread(jonas, 'Sofia Reyes');
  // A message that arrives below somebody who reads further up keeps the button there.
  await message(jonas, 'Plank 10').waitFor();
  await gone(toNewest);
  // On a phone the list is behind the conversation, and a search by role skips hidden elements.
  // Without includeHidden the wait could end at once and prove nothing.
  await jonas
    .getByRole('button', { name: /^Sofia Reyes ?Unread$/, includeHidden: true })
    .waitFor({ state: 'detached' });

  await readUp();
  // A slow phone still has to tell of the first scrolling when the keyboard comes back.
  const phone = await jonas.context().newCDPSession(jonas);
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 15 });
  await jonas.setViewportSize({ ...PHONE, height: 500 });
  // The view grows from 440 to 500. If the list takes those 60 pixels, its end is 80 - 60 = 20
  // pixels away, near enough for the button to go.
  await toNewest.waitFor({ state: 'detached' });
  await jonas.setViewportSize({ ...PHONE, height: 340 });
  // The view is 340 high, so a top edge above 280 leaves more than 60 pixels for the message. A
  // message without a box gives undefined, which fails and is polled again.
  await expect.poll(async () => (await newest.boundingBox())?.y).toBeLessThan(280);
});

test("another company's chat tab never shows a message or a chat of this one", async () => {
  const page = await enterChat('luca');
  await message(page, 'Safety meeting on Friday').waitFor();
  await message(page, 'Wharf Street crew').waitFor();
  await page.getByRole('tab').first().click();
  await press(page, /Northside Roofing/);
  await page.getByRole('button', { name: /Create/ }).click();
  await createCompany(page, 'Larkfield');

  // Every change of the page is looked at, so that a single frame would count.
  await page.evaluate(`new MutationObserver(() => {
    window.hasLeaked ||= /Safety meeting|Wharf Street crew/.test(document.body.textContent);
  }).observe(document.body, { subtree: true, childList: true, characterData: true })`);
  await page.getByRole('tab', { name: /chat/i }).click();
  await message(page, 'No chats yet').waitFor();
  await message(page, 'Message everyone on your team').waitFor();
  // The ||= keeps a first true for good. With no change seen at all the value would still be
  // undefined, so false also proves that the observer ran.
  expect(await page.evaluate('window.hasLeaked')).toBe(false);
});

/** Shows the list around an element 80 pixels above its end. */
function scrollUp(element: Element): void {
  // Climbs from the element to the first ancestor that can scroll by at least 50 pixels. With a
  // content of 900 and a view of 400 the end is at 500, and scrollTop becomes 420. The function is
  // sent to the page as source, so it must not use anything from outside its body.
  let list = element;
  while (list.scrollHeight - list.clientHeight < 50 && list.parentElement) list = list.parentElement;
  list.scrollTop = list.scrollHeight - list.clientHeight - 80;
}

test('without a connection, the next person at a browser cannot go back to a conversation of the last one', async () => {
  const page = await demo.enter('olivia');
  await page.goto('/chat?chat=demo-olivia-marcus');
  await message(page, 'Yes, if the skylights for the gym come').waitFor();
  await page.goto('/settings');
  await press(page, 'Logout');
  await press(page, 'Yes');
  await page.waitForURL('**/login');
  await signIn(page, 'ben');

  await page.context().setOffline(true);
  // The address is changed in place and a popstate event announces it, as Back would, so that the
  // page running under Ben's login has to handle it without a load.
  await page.evaluate(() => {
    history.pushState(null, '', '/chat?chat=demo-olivia-marcus');
    dispatchEvent(new PopStateEvent('popstate', { state: null }));
  });
  await page.getByText('No Internet Connection').first().waitFor();
  // What the device holds is there by now.
  await page.waitForTimeout(3000);
  expect(await page.getByText('skylights for the gym').count()).toBe(0);
});
