/**
 * Draws the flags of the countries that the app knows into one picture, row by row in the order of their list. Run it
 * after a change of that list: node scripts/generate-flags.mjs
 */
import { execFileSync } from 'node:child_process';
import { copyFileSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { ensureChromium } from './chromium.mjs';

const PACKAGE = 'flag-icons@7.6.0';
const COLUMNS = 14;
/** Pixels: enough for 35 points on the sharpest screens. */
const SIDE = 96;

const countries = readFileSync('src/domain/regions/countries.ts', 'utf8');
const codes = [...countries.matchAll(/alpha2: '(\w+)'/g)].map(([, code]) => code);

const folder = mkdtempSync(join(tmpdir(), 'flags-'));
const [{ filename }] = JSON.parse(execFileSync('npm', ['pack', PACKAGE, '--json'], { cwd: folder, encoding: 'utf8' }));
execFileSync('tar', ['-xzf', filename], { cwd: folder });
const flags = codes.map((code) => readFileSync(join(folder, `package/flags/1x1/${code}.svg`), 'base64'));

const browser = await chromium.launch({ executablePath: ensureChromium(), args: ['--no-sandbox'] });
const page = await browser.newPage();
const picture = await page.evaluate(draw, { flags, columns: COLUMNS, side: SIDE });
await browser.close();

writeFileSync('src/assets/flags.webp', Buffer.from(picture.split(',')[1], 'base64'));
copyFileSync(join(folder, 'package/LICENSE'), 'src/assets/flags-LICENSE.txt');
rmSync(folder, { recursive: true });

async function draw({ flags, columns, side }) {
  const canvas = document.createElement('canvas');
  canvas.width = columns * side;
  canvas.height = Math.ceil(flags.length / columns) * side;
  const pen = canvas.getContext('2d');
  for (const [index, flag] of flags.entries()) {
    const image = new Image();
    image.src = `data:image/svg+xml;base64,${flag}`;
    await image.decode();
    pen.drawImage(image, (index % columns) * side, Math.floor(index / columns) * side, side, side);
  }
  return canvas.toDataURL('image/webp', 0.85);
}
