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
