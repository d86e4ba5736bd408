import { PHONE, setUpDemo, signIn } from './demo';

const demo = setUpDemo();

test('the sign-in page needs less than 300 KB of script', async () => {
  const page = await demo.open();
  const sizes: number[] = [];
  page.on('response', (response) => {
    if (response.url().endsWith('.js')) sizes.push(Number(response.headers()['content-length']));
  });
  await page.goto('/');
  await page.getByRole('button').nth(2).waitFor();
  await page.waitForLoadState('networkidle');
  expect(sizes.length).toBeGreaterThan(0);
  expect(sizes.reduce((sum, size) => sum + size) / 1000).toBeLessThan(300);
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

test('the app speaks the browser’s language until somebody chooses another, which also turns the page', async () => {
  const page = await demo.open({ locale: 'de-AT', viewport: PHONE });
  const tables: string[] = [];
  page.on('request', (request) => tables.push(...(request.url().match(/\/(ar|de|es|fr|it|nb|pt|vi)-/) ?? []).slice(1)));
  await signIn(page, 'olivia');
  expect([...new Set(tables)]).toEqual(['de']);

  await page.goto('/language');
  await page.getByRole('checkbox', { name: 'Deutsch', checked: true }).waitFor();
  await page.getByRole('checkbox', { name: 'Arabisch' }).click();
  await page.getByRole('button', { name: 'Ja' }).click();
  await page.getByRole('checkbox', { name: 'العربية', checked: true }).waitFor();
  expect(await page.locator('html').getAttribute('dir')).toBe('rtl');
  expect(new URL(page.url()).pathname).toBe('/language');
});
