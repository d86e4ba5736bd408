import type { Page } from 'playwright-core';

/** Milliseconds in which a page settles. */
export const REST = 700;

export const report = (name: string, result: string) => console.log(`${name}: ${result}`);

export function reportAll(name: string, times: readonly number[]): void {
  const sorted = times.map(Math.round).sort((a, b) => a - b);
  report(name, `median ${sorted[sorted.length >> 1]} ms, worst ${sorted.at(-1)} ms`);
}

export async function reportLongTasks(name: string, page: Page, run: () => Promise<void>): Promise<void> {
  await page.waitForTimeout(3 * REST);
  await page.evaluate(() => void (window.probe.longTasks = []));
  await run();
  const tasks = await page.evaluate(() => window.probe.longTasks);
  report(
    name,
    tasks.length ? `${tasks.length} tasks over 50 ms, the longest ${Math.max(...tasks)} ms` : 'no task over 50 ms',
  );
}
