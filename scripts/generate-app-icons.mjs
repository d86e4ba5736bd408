// Renders the phones' icons and splash picture from assets/mark.svg. Run it after a change of the mark.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { ensureChromium } from './chromium.mjs';
import { root, stop } from './setup.mjs';

const mark = readFileSync(join(root, 'assets/mark.svg'), 'utf8');
const ring = mark.replace(/<rect[^>]*>/, '');
const within = (viewBox, svg) => svg.replace(/viewBox="[^"]*"/, `viewBox="${viewBox}"`);

const pictures = [
  // iOS rounds the corners itself, and its store refuses transparency.
  { name: 'icon', size: 1024, svg: mark.replace(/ rx="[^"]*"/, ''), isOpaque: true },
  // Android shows the middle two thirds.
  { name: 'icon-foreground', size: 1024, svg: within('-25 -25 136 136', ring) },
  { name: 'notification', size: 96, svg: within('11 11 64 64', ring) },
  { name: 'splash', size: 512, svg: mark },
];

const executablePath = ensureChromium() ?? stop('This needs Chromium: install it or name it in CHROMIUM.');
const browser = await chromium.launch({ executablePath });
for (const { name, size, svg, isOpaque } of pictures) {
  const page = await browser.newPage({ viewport: { width: size, height: size } });
  await page.setContent(`<body style="margin: 0; display: grid">${svg}</body>`);
  await page.screenshot({ path: join(root, 'assets', `${name}.png`), omitBackground: !isOpaque });
}
await browser.close();
