import { chromium, type Browser } from 'playwright-core';

/** A browser that reaches nothing but this machine, at the address `localhost`. */
export const openBrowser = (localhost = '127.0.0.1'): Promise<Browser> =>
  chromium.launch({
    executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
    args: [
      '--no-sandbox',
      '--disable-background-networking',
      `--host-resolver-rules=MAP localhost ${localhost}, MAP *.localhost ${localhost}, MAP * ~NOTFOUND, EXCLUDE 127.0.0.*`,
    ],
  });

/**
 * The browser of a test file, opened when it is first asked for. Debian's Chromium crashes in its font library once in some
 * hundred runs, and ends a service worker at will when the machine is busy: the test is then tried again.
 */
export function setUpBrowser(getLocalhost?: () => string | undefined): () => Promise<Browser> {
  let browser: Promise<Browser> | undefined;
  afterAll(async () => (await browser)?.close());
  const open = async () => {
    const opened = await openBrowser(getLocalhost?.());
    opened.once('disconnected', () => (browser = undefined));
    return opened;
  };
  return () => (browser ??= open());
}
