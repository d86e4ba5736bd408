import type { BrowserContextOptions, Page } from 'playwright-core';
import { PASSWORD } from '../backend/seed/people';
import { setUpBrowser } from './browser';
import { startSystem } from './system';

/** What the bars of a browser leave of a phone. */
export const PHONE = { width: 390, height: 664 };
export const DESKTOP = { width: 1440, height: 900 };

/** The system with the demo company and a browser, for all tests of the file that calls this. */
export const setUpDemo = (settings?: Record<string, string>) => setUpSystem({ demo: true, settings });

/** The same with other data, or with none. */
export function setUpSystem(start?: Parameters<typeof startSystem>[0]) {
  let system: Awaited<ReturnType<typeof startSystem>>;
  beforeAll(async () => void (system = await startSystem(start)));
  afterAll(() => system?.stop());
  const getBrowser = setUpBrowser(() => system.line?.address);
  afterEach(async () => {
    const browser = await getBrowser();
    await Promise.all(browser.contexts().map((context) => context.close()));
  });

  /** A page on a device of its own, closed after the test. */
  const open = async (options: BrowserContextOptions = {}): Promise<Page> => {
    const browser = await getBrowser();
    const context = await browser.newContext({ viewport: DESKTOP, baseURL: system.url, ...options });
    context.setDefaultTimeout(60_000);
    return context.newPage();
  };
  return {
    get url() {
      return system.url;
    },
    restart: (changes: Record<string, string>) => system.restart(changes),
    /** Only of a system with a round trip. */
    get line() {
      return system.line!;
    },
    open,
    /** The same with a member signed in, by first name: "olivia" owns the company, "marcus" is an admin. */
    async enter(name: string, options?: BrowserContextOptions): Promise<Page> {
      const page = await open(options);
      await signIn(page, name);
      return page;
    },
  };
}

/** Works in every language. */
export async function signIn(page: Page, name: string): Promise<void> {
  await page.goto('/');
  await page.getByRole('button').first().click();
  await page.getByLabel('username-input').fill(`${name}@northside.test`);
  await page.keyboard.press('Enter');
  await page.getByLabel('password-input').fill(PASSWORD);
  await page.keyboard.press('Enter');
  await page.getByText('Northside Roofing').click();
  // Who may leave the company is asked first whether to enter it.
  const [enter, tab] = [page.getByRole('menuitem').first(), page.getByRole('tab').first()];
  await enter.or(tab).first().waitFor();
  if (await enter.isVisible()) await enter.click();
  await tab.waitFor();
}

/** Goes through the wizard that is on screen, and on to the dashboard. */
export async function createCompany(page: Page, company: string, interest?: string): Promise<void> {
  await fillInWizard(page, company, interest);
  await press(page, "Let's go!");
  await page.getByRole('tab').first().waitFor();
}

export async function fillInWizard(page: Page, company: string, interest?: string): Promise<void> {
  const next = () => press(page, 'Next');
  await page.getByLabel('Company Name').fill(company);
  await next();
  await page.getByLabel('Your Name').fill('Nora Lind');
  await next();
  await page.getByText('Freelancer').click();
  await next();
  await page.getByText('Trades & Services').click();
  await page.getByText('Roofing', { exact: true }).click();
  await next();
  if (interest) await page.getByText(interest).click();
  await next();
}

export const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();
