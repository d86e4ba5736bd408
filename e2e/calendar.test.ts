import { expect } from 'vitest';
import { DESKTOP, PHONE, press, setUpDemo } from './demo';
import { choose, closed, plannerRow, rest } from './steps';

const demo = setUpDemo();

test('the closed calendar shows the week of a day that a screen reader picks from a hidden one', async () => {
  const page = await demo.enter('olivia');
  await page.goto('/planner?date=2024-03-01');
  await page.getByRole('button', { name: /^Friday, March 1, 2024/, pressed: true }).waitFor();
  const day = page.getByRole('button', { name: /^Wednesday, March 13, 2024/ });
  await day.focus();
  await page.keyboard.press('Enter');
  const isOnTop = (cell: Element) => {
    const { x, y, width, height } = cell.getBoundingClientRect();
    return cell.contains(document.elementFromPoint(x + width / 2, y + height / 2));
  };
  await day.and(page.locator('[aria-pressed=true]')).waitFor();
  await expect.poll(() => day.evaluate(isOnTop)).toBe(true);
});

test('with the calendar open, the keyboard scrolls no header out of the frame', async () => {
  const page = await demo.enter('olivia');
  const title = page.getByRole('button', { name: / - /, expanded: false });
  const top = (await title.boundingBox())?.y;
  await title.click();
  const opened = page.getByRole('button', { name: / - /, expanded: true });
  await opened.waitFor();
  for (let stop = 0; stop < 25; stop++) await page.keyboard.press('Tab');
  expect((await opened.boundingBox())?.y).toBe(top);
});

test.each([DESKTOP, PHONE])(
  'a press below the open calendar closes it at %o, and so does a wheel; on a desk the press also does what it hits',
  async (viewport) => {
    const page = await demo.enter('olivia', { viewport });
    await press(page, /^Timesheets/);
    const opened = page.getByRole('button', { name: / - /, expanded: true });
    const open = async () => {
      await page.getByRole('button', { name: / - /, expanded: false }).click();
      await opened.waitFor();
      // What still moves down is no place to press.
      await rest(page);
    };
    const below = [viewport.width / 2, viewport.height - 100] as const;
    await open();
    if (viewport === DESKTOP) {
      await press(page, 'Add');
      await opened.waitFor({ state: 'detached' });
      await page.keyboard.press('Escape');
      await open();
      await plannerRow(page, 'Sofia Reyes').click();
      await choose(page, 'Add Notes');
      await page.getByRole('dialog').first().waitFor();
      await page.keyboard.press('Escape');
      await closed(page);
    } else {
      await page.mouse.click(...below);
    }
    await opened.waitFor({ state: 'detached' });
    expect(await page.getByRole('dialog').or(page.getByRole('menuitem')).count()).toBe(0);
    await open();
    await page.mouse.move(...below);
    await page.mouse.wheel(0, 100);
    await opened.waitFor({ state: 'detached' });
  },
);
