import { readFileSync } from 'node:fs';
import type { Browser } from 'playwright-core';

export interface Picture {
  file: string;
  caption: string;
  width: number;
}

/** Lays a route's pictures side by side, in sheets of about 2,000 pixels each way. */
export async function makeSheets(browser: Browser, prefix: string, pictures: Picture[]): Promise<void> {
  const page = await browser.newPage();
  for (const width of new Set(pictures.map((picture) => picture.width))) {
    const { columns, shown, most } = width < 600 ? { columns: 5, shown: width, most: 10 } : WIDE;
    const ofWidth = pictures.filter((picture) => picture.width === width);
    for (let first = 0; first < ofWidth.length; first += most) {
      const some = ofWidth.slice(first, first + most);
      const grid = `grid-template-columns: repeat(${Math.min(columns, some.length)}, ${shown}px)`;
      await page.setContent(`<main style="${SHEET}; ${grid}">${some.map(figure).join('')}</main>`);
      await page.locator('main').screenshot({ path: `${prefix}-${width}-${first / most + 1}.png` });
    }
  }
  await page.close();
}

const WIDE = { columns: 2, shown: 980, most: 6 };
const SHEET = 'display: inline-grid; gap: 8px; padding: 8px; background: #555; color: white; font: 16px sans-serif';

const figure = ({ file, caption }: Picture) =>
  `<div>${caption}<img style="display: block; width: 100%" src="data:image/png;base64,${readFileSync(file, 'base64')}"></div>`;
