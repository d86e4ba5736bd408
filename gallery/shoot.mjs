/**
 * Takes pictures of sections of the gallery at 390 and 1440 wide, in both directions:
 * node gallery/shoot.mjs buttons icons   (all sections without a name; OUT=folder, default "dist-gallery")
 */
import { execFileSync } from 'node:child_process';
import { mkdirSync, readdirSync } from 'node:fs';
import { chromium } from 'playwright-core';
import { createServer } from 'vite';

const known = readdirSync(new URL('sections', import.meta.url)).map((file) => file.replace(/\.tsx$/, ''));
const names = process.argv.length > 2 ? process.argv.slice(2) : known;
const out = process.env.OUT ?? 'dist-gallery';
mkdirSync(out, { recursive: true });

const server = await createServer({
  configFile: new URL('vite.config.mjs', import.meta.url).pathname,
  // Others may be at work on the files.
  server: { port: 0, hmr: false, watch: null },
  logLevel: 'warn',
});
await server.listen();
const address = server.resolvedUrls.local[0];
const browser = await chromium.launch({
  executablePath: execFileSync('which', ['chromium'], { encoding: 'utf8' }).trim(),
  args: ['--no-sandbox'],
});

let failed = false;
for (const name of names) {
  for (const width of [390, 1440]) {
    for (const direction of ['ltr', 'rtl']) {
      const page = await browser.newPage({ viewport: { width, height: 900 }, deviceScaleFactor: 2 });
      page.on('pageerror', (error) => report(name, error));
      page.on('console', (message) => message.type() === 'error' && report(name, message.text()));
      await page.goto(`${address}?section=${name}${direction === 'rtl' ? '&rtl' : ''}`);
      await page.waitForSelector('#root > *', { timeout: 20_000 });
      await growToContent(page, width);
      await page.screenshot({ path: `${out}/${name}-${width}-${direction}.png` });
      await page.close();
    }
  }
}
await browser.close();
await server.close();
process.exit(failed ? 1 : 0);

function report(name, error) {
  failed = true;
  console.error(`${name}: ${error}`);
}

/** The page scrolls inside a view: the window takes the content's height, so that one picture shows it all. */
async function growToContent(page, width) {
  await page.waitForTimeout(400);
  const height = await page.evaluate(() => {
    const view = [...document.querySelectorAll('#root *')].find((item) => getComputedStyle(item).overflowY === 'auto');
    return view ? view.scrollHeight + view.getBoundingClientRect().top : innerHeight;
  });
  await page.setViewportSize({ width, height: Math.min(Math.ceil(height), 6000) });
  await page.waitForTimeout(300);
}
