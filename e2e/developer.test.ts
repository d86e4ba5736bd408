import type { BrowserContextOptions, Page } from 'playwright-core';
import { vi } from 'vitest';
import { expectAccessible } from './accessibility';
import { DESKTOP, PHONE, press, setUpDemo, signIn } from './demo';

// A test build, in which Marcus, an admin of the demo company, is the only developer.
const demo = setUpDemo({
  EXPO_PUBLIC_TEST_APP: '1',
  EXPO_PUBLIC_DEVELOPER_IDS: 'demo-marcus',
  DEVELOPER_IDS: 'demo-marcus',
  DEV_PASSCODE: 'open sesame',
  EXPO_PUBLIC_APPLE_TEAM_ID: 'TEAM42',
  EXPO_PUBLIC_ANDROID_CERTIFICATES: 'AB:CD,EF:01',
});

beforeAll(async () => {
  const account = { email: 'nora@people.test', password: 'correct horse', returnSecureToken: true };
  const { localId, idToken } = await post('identitytoolkit.googleapis.com/v1/accounts:signUp?key=embedded', account);
  const company = { pin: localId, owner: localId, name: 'Harbour Painting', displayName: 'Nora Lind' };
  await post('ovanto/us-central1/addCompany', { data: company }, { Authorization: `Bearer ${idToken}` });
});

test.each([
  { viewport: DESKTOP, way: 'View as company' },
  { viewport: PHONE, way: 'Analytics' },
])('a developer views a company by "$way" and a member, and comes back', async ({ viewport, way }) => {
  const page = await enter('marcus', { viewport });
  await page.goto('/settings');
  await press(page, 'Admin');
  await press(page, way);
  if (way === 'Analytics') {
    await page.getByText('Active 2').waitFor();
    await expectAccessible(page);
    await press(page, /^Harbour Painting/);
    await page.getByRole('menuitem', { name: 'View as' }).click();
  } else {
    await page.getByLabel('Company Name').fill('Har');
    await press(page, 'Search');
    await page.getByText('Do you want to view as Harbour Painting').waitFor();
    await press(page, 'Yes');
  }
  await enterCompany(page, 'Harbour Painting');
  await page.reload();
  await page.getByRole('tab', { name: 'Employees' }).waitFor();
  await press(page, /^Viewing as Harbour Painting/);
  await enterCompany(page, 'Northside Roofing');
  expect(await page.getByText(/^Viewing as/).count()).toBe(0);

  await page.getByRole('tab', { name: 'Employees' }).click();
  await page.getByRole('group', { name: 'Aisha Karim' }).getByRole('button', { name: 'Edit' }).click();
  await press(page, 'View app as this user');
  await page.getByRole('tab', { name: 'Employees' }).waitFor({ state: 'detached' });
  await stored(page, '"isViewingAsUserId":"demo-aisha"');
  await page.reload();
  await press(page, /^Viewing as Aisha Karim/);
  await page.getByText('Switch back to Marcus Webb').waitFor();
  await expectAccessible(page);
  await press(page, 'Switch Back');
  await page.getByRole('tab', { name: 'Employees' }).waitFor();
});

test('an ordinary person sees the screens of a test build, and nothing of another company', async () => {
  const page = await enter('ben');
  const refusal = page.getByText('The server allows this to its developers only.');
  await page.goto('/analytics');
  await refusal.waitFor();
  expect(await page.getByText('Harbour Painting').count()).toBe(0);

  await page.goto('/view-as-company');
  await press(page, 'Search');
  await refusal.waitFor();

  await page.goto('/developer-email');
  await press(page, 'Send');
  await page.getByText('Failed').waitFor();
  expect(await page.getByLabel('Sent').count()).toBe(0);
});

async function enter(name: string, options?: BrowserContextOptions): Promise<Page> {
  const page = await demo.open(options);
  await page.goto('/');
  await page.getByLabel('Enter passcode').fill('open sesame');
  await press(page, 'Verify');
  await stored(page, '"devVerified":true');
  await signIn(page, name);
  await storedCompany(page, 'Northside Roofing');
  return page;
}

/** From the list of companies, which follows every change of identity. */
async function enterCompany(page: Page, name: string): Promise<void> {
  await page.getByRole('button', { name: 'Join new company' }).waitFor();
  await page.getByRole('main').getByText(name).click();
  const [choice, tab] = [page.getByRole('menuitem').first(), page.getByRole('tab').first()];
  await choice.or(tab).first().waitFor();
  if (await choice.isVisible()) await choice.click();
  await tab.waitFor();
  await storedCompany(page, name);
}

const storedCompany = (page: Page, name: string) => stored(page, '"isViewingAsCompanyOwner"', name);

/** Waits until one slice on the device holds all these texts, so that the page may be loaded anew. */
function stored(page: Page, ...texts: string[]): Promise<void> {
  const hasAll = (slice: string) => texts.every((text) => slice.includes(text));
  return vi.waitFor(async () => expect((await page.evaluate(readSlices)).some(hasAll)).toBe(true), { timeout: 60_000 });
}

const readSlices = () =>
  new Promise<string[]>((resolve) => {
    const opening = indexedDB.open('state');
    opening.onsuccess = () => {
      const table = opening.result.objectStoreNames[0] ?? '';
      const reading = opening.result.transaction(table).objectStore(table).getAll();
      reading.onsuccess = () => resolve(reading.result.map(String));
    };
  });

async function post(path: string, body: object, headers = {}): Promise<Record<string, string>> {
  const request = { method: 'POST', headers: { 'Content-Type': 'application/json', ...headers } };
  const response = await fetch(`${demo.url}/${path}`, { ...request, body: JSON.stringify(body) });
  expect(response.status).toBe(200);
  return response.json();
}

test('the site names the phone apps that may open its links', async () => {
  const read = async (name: string) => (await fetch(`${demo.url}/.well-known/${name}`)).json();
  const [[android], { applinks }] = await Promise.all([read('assetlinks.json'), read('apple-app-site-association')]);
  expect(android).toMatchObject({
    relation: ['delegate_permission/common.handle_all_urls'],
    target: { package_name: 'app.ovanto', sha256_cert_fingerprints: ['AB:CD', 'EF:01'] },
  });
  const [{ appIDs, components }] = applinks.details;
  expect(appIDs).toEqual(['TEAM42.app.ovanto']);
  expect(components).toContainEqual({ '/': '/verification' });
});
