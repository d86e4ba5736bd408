import axe from 'axe-core';
import type { Page } from 'playwright-core';
import { vi } from 'vitest';

/** Fails with everything serious or critical that axe-core finds on the page as it stands, open dialogs included. */
export async function expectAccessible(page: Page): Promise<void> {
  await page.evaluate(axe.source);
  // What still fades in has too little contrast, so a finding must last.
  await vi.waitFor(async () => expect(await findViolations(page)).toEqual([]), { timeout: 60_000, interval: 300 });
}

/** Needs axe-core in the page. */
export async function findViolations(page: Page): Promise<string[]> {
  const { violations } = await page.evaluate<axe.AxeResults>(`axe.run({ resultTypes: ['violations'] })`);
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html, failureSummary }) => `${id}: ${failureSummary} ${html}`));
}
