import axe from 'axe-core';
import type { Page } from 'playwright-core';
import { findViolations } from '../accessibility';

/** What is wrong with the screen as it stands. */
export async function inspect(page: Page): Promise<string[]> {
  await page.evaluate(axe.source);
  const violations = (await findViolations(page)).map((text) => `axe: ${text.replace(/ (class|style)=".*?"/g, '')}`);
  return [...(await page.evaluate(findRawTexts)), ...(await page.evaluate(findOverflow)), ...violations];
}

function findRawTexts(): string[] {
  const raw = /\b[a-z]+(_[a-z\d]+)+\b|\b[a-z]{3,}:[a-z]{2,}|\{\{|\bundefined\b|\bNaN\b|\[object |Invalid Date/i;
  const labels = [...document.querySelectorAll('[aria-label]')].map((one) => one.ariaLabel ?? '');
  const fields = [...document.querySelectorAll('input')].flatMap(({ value, placeholder }) => [value, placeholder]);
  return [...document.body.innerText.split('\n'), ...labels, ...fields]
    .filter((text) => raw.test(text))
    .map((text) => `raw text: ${text}`);
}

function findOverflow(): string[] {
  const { scrollWidth, clientWidth } = document.documentElement;
  const found = scrollWidth > clientWidth ? [`overflow: the page is ${scrollWidth} wide`] : [];
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  for (let text = texts.nextNode(); text; text = texts.nextNode()) {
    const holder = text.parentElement;
    if (!holder?.checkVisibility({ opacityProperty: true, visibilityProperty: true })) continue;
    if (!text.textContent?.trim() || holder.closest('[inert], [aria-hidden=true]')) continue;
    range.selectNode(text);
    let box = range.getBoundingClientRect();
    let scrolls = false;
    for (let outer: Element | null = holder; outer && (box.left < -1 || box.right > clientWidth + 1);) {
      const { overflowX, textOverflow } = getComputedStyle(outer);
      // What ends in an ellipsis, or can be scrolled to, is meant to be longer.
      if (textOverflow === 'ellipsis') box = outer.getBoundingClientRect();
      scrolls ||= overflowX === 'auto' || overflowX === 'scroll';
      outer = outer.parentElement;
      if (!outer && !scrolls) found.push(`overflow: "${text.textContent}" runs out of the window`);
    }
  }
  return found;
}
