import type { Page, Request } from 'playwright-core';
import { PHONE, setUpDemo, signIn } from './demo';

const demo = setUpDemo();

/** Answers how many scripts the page has asked for since, and how many KB they take compressed. */
function watchScripts(page: Page): () => Promise<{ count: number; size: number }> {
  const scripts: Request[] = [];
  page.on('request', (request) => request.url().endsWith('.js') && scripts.push(request));
  return async () => {
    let bytes = 0;
    // The list grows meanwhile when a script that arrives asks for more.
    for (const script of scripts) bytes += Number((await script.response())?.headers()['content-length']);
    expect(bytes).toBeGreaterThan(0);
    return { count: scripts.length, size: bytes / 1000 };
  };
}

test('the sign-in page needs less than 300 KB of script; what follows comes while its form is filled in', async () => {
  const page = await demo.open();
  const weigh = watchScripts(page);
  await page.goto('/');
  await page.getByRole('button').nth(2).waitFor();
  await page.waitForLoadState('networkidle');
  expect((await weigh()).size).toBeLessThan(300);

  // A connection that is being made when somebody signs in would stay without the sign-in.
  let connections = 0;
  page.on('websocket', () => connections++);
  const ahead = page.waitForResponse(/signedIn.*js$/);
  await page.getByRole('button').first().click();
  await (await ahead).finished();
  await page.waitForLoadState('networkidle');
  await page.waitForTimeout(1000);
  expect(connections).toBe(0);
});

test('an empty browser needs 15 scripts of less than 750 KB from the sign-in to the planner', async () => {
  const page = await demo.open();
  // The other screens are fetched ahead after some seconds, which on a slow machine would be before the planner stands.
  await page.addInitScript(`
    const later = setTimeout;
    window.setTimeout = (run, delay, ...rest) => (delay === 3000 ? 0 : later(run, delay, ...rest));
  `);
  const weigh = watchScripts(page);
  await signIn(page, 'olivia');
  await page.getByText('Sort by Role').waitFor();
  const { count, size } = await weigh();
  expect(count).toBeLessThanOrEqual(15);
  expect(size).toBeLessThan(750);
});

test('without the server the app opens where it was, with the last data and without the sign-in page', async () => {
  const page = await demo.enter('olivia');
  await page.goto('/settings');
  await page.getByText('Enable GPS Tracking').waitFor();

  // Only the files of the app itself still arrive, as on a phone.
  await page.routeWebSocket(/./, () => {});
  await page.route(/:\d+\/(v\d|identitytoolkit|securetoken|google\.|\.lp|ovanto\/)/, (route) => route.abort());
  const addresses: string[] = [];
  page.on('framenavigated', (frame) => addresses.push(new URL(frame.url()).pathname));
  await page.reload();
  await page.getByText('Enable GPS Tracking').waitFor();
  await page.getByText('Northside Roofing').waitFor();
  expect(new Set(addresses)).toEqual(new Set(['/settings']));
});

test.each<[string, (page: Page) => Promise<unknown>]>([
  [
    'blocks cookies',
    (page) =>
      page.addInitScript(`
        const refuse = { get: () => { throw new DOMException('Access is denied.', 'SecurityError'); } };
        Object.defineProperty(window, 'localStorage', refuse);
        Object.defineProperty(window, 'sessionStorage', refuse);
        IDBFactory.prototype.open = refuse.get;
      `),
  ],
  [
    'has no room left',
    async (page) => {
      const devTools = await page.context().newCDPSession(page);
      await devTools.send('Storage.overrideQuotaForOrigin', { origin: demo.url, quotaSize: 1 });
    },
  ],
])('a browser that %s lets people in', async (_name, prepare) => {
  const page = await demo.open();
  await prepare(page);
  await signIn(page, 'olivia');
  await page.getByText('Sort by Role').waitFor();
});

test('a choice made just before a reload stands', async () => {
  const page = await demo.enter('olivia');
  await page.getByRole('radio', { name: 'Month' }).click();
  await page.reload();
  await page.getByRole('radio', { name: 'Month', checked: true }).waitFor();
});

test('the app speaks the browser’s language until somebody chooses another, which also turns the page', async () => {
  const page = await demo.open({ locale: 'de-AT', viewport: PHONE });
  const tables: string[] = [];
  page.on('request', (request) => tables.push(...(request.url().match(/\/(ar|de|es|fr|it|nb|pt|vi)-/) ?? []).slice(1)));
  await signIn(page, 'olivia');
  expect([...new Set(tables)]).toEqual(['de']);

  await page.goto('/language');
  await page.getByRole('radio', { name: 'Deutsch', checked: true }).waitFor();
  await page.getByRole('radio', { name: 'Arabisch' }).click();
  await page.getByRole('button', { name: 'Ja' }).click();
  await page.getByRole('radio', { name: 'العربية', checked: true }).waitFor();
  expect(await page.locator('html').getAttribute('dir')).toBe('rtl');
  expect(new URL(page.url()).pathname).toBe('/language');
});
