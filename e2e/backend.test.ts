/*
 * Runs the backend's suite from inside a browser, then tests the pages that the backend itself
 * serves. The suite's page is bundled in memory, served by a small HTTP server and opened once;
 * each case then becomes a test that calls `window.suite.run` in that page by name. The order in
 * `beforeAll` matters: the backend has to be told the origin of the pages, which is known once
 * their server listens, and the page needs both servers and the browser. The cases share one page
 * and one backend, so they are not isolated from each other.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Browser, BrowserContext, Page } from 'playwright-core';
import { build } from 'vite';
import { suites } from '../backend/embeddedFirebase/suite/all';
import { startSuiteServer, type SuiteServer } from '../backend/embeddedFirebase/suite/server';
import { openBrowser } from './browser';

const folder = mkdtempSync(join(tmpdir(), 'backend-'));
let pages: Server;
let backend: SuiteServer;
let browser: Browser;
let page: Page;

beforeAll(async () => {
  // The pages come from another origin than the services, as in development.
  const script = await bundle();
  // Every path but the script's answers with the HTML, including requests the browser makes by
  // itself.
  pages = createServer((request, response) => {
    const isScript = request.url === '/suite.js';
    response.setHeader('Content-Type', isScript ? 'text/javascript' : 'text/html');
    response.end(isScript ? script : '<!doctype html><script type="module" src="/suite.js"></script>');
  });
  // Port 0 lets the system pick a free one. Until the server listens it has no address, and
  // `originOf` would give an origin without a port.
  await new Promise<void>((resolve) => pages.listen(0, '127.0.0.1', resolve));
  backend = await startSuiteServer(folder, { origins: [originOf(pages)] });
  browser = await openBrowser();
  page = await openPage(await browser.newContext());
});

afterAll(async () => {
  // The question marks cover a `beforeAll` that failed halfway, where some of these were never
  // set. The folder goes last, after the server that was given it has stopped.
  await browser?.close();
  await backend?.stop();
  pages?.close();
  rmSync(folder, { recursive: true });
});

// Only the names count here: the page runs the cases.
const cases = suites(() => Promise.reject(new Error('Not here.')), {
  restart: async () => {},
  mailedCode: async () => '',
});
// The names are needed while tests are collected, before `beforeAll` has run; `backend.port` is
// read later, inside the test. Name and port go in as arguments because the function is executed
// in the page, where variables of this module do not exist.
test.each(cases.map(([name]) => name))('%s', (name) =>
  page.evaluate(([name, port]) => window.suite.run(name, port), [name, backend.port] as const),
);

test('ten tabs of one person work at once', async () => {
  // Tabs of one context share their storage. Nothing closes them in between, so the tenth works
  // while nine others are open.
  const context = await browser.newContext();
  for (let number = 0; number < 10; number++) {
    const tab = await openPage(context);
    await tab.evaluate(([number, port]) => window.suite.tab(number, port), [number, backend.port] as const);
  }
});

test('the page behind an e-mail link sets a new password', async () => {
  const person = { email: 'forgot@people.test', password: 'secret1' };
  const call = (operation: string, body: object) =>
    fetch(`http://localhost:${backend.port}/identitytoolkit.googleapis.com/v1/accounts:${operation}`, {
      method: 'POST',
      body: JSON.stringify(body),
    });
  await call('signUp', person);
  await call('sendOobCode', { requestType: 'PASSWORD_RESET', email: person.email });
  const code = await backend.mailedCode('PASSWORD_RESET', person.email);

  const opened = await browser.newPage();
  await opened.goto(`http://localhost:${backend.port}/__/auth/action?oobCode=${code}`);
  await opened.getByLabel('New password').fill('secret2');
  await opened.getByRole('button').click();
  await opened.getByText('Password changed').waitFor();
  expect((await call('signInWithPassword', { ...person, password: 'secret2' })).status).toBe(200);
  // The same link a second time: a code may change the password once.
  await opened.reload();
  await opened.getByText('already used').waitFor();
});

test('the outbox shows messages as text, with links that work', async () => {
  // The tags must appear as typed, and the ampersand must survive escaping in the `href`. The link
  // has to end before " today".
  const text = 'Hello <b>Ann</b>,\nopen http://localhost/x?a=1&b=2 today.';
  // The functions know this address from their environment.
  await fetch(String(process.env.LOCAL_OUTBOX), {
    method: 'POST',
    headers: { Authorization: 'Bearer owner' },
    body: JSON.stringify({ channel: 'mail', to: 'ann@people.test', subject: 'Hours', text, sentAt: 0 }),
  });
  const opened = await browser.newPage();
  await opened.goto(`http://localhost:${backend.port}/outbox`);
  await opened.getByText('Hello <b>Ann</b>').waitFor();
  expect(await opened.getByRole('link').getAttribute('href')).toBe('http://localhost/x?a=1&b=2');
});

async function openPage(context: BrowserContext): Promise<Page> {
  const opened = await context.newPage();
  // Lets code in the page call back into this process. Both functions must be exposed before
  // `goto`, so that they exist when the script runs.
  await opened.exposeFunction('restart', () => backend.restart());
  await opened.exposeFunction('mailedCode', (kind: string, email: string) => backend.mailedCode(kind, email));
  await opened.goto(originOf(pages));
  await opened.waitForFunction(() => 'suite' in window);
  return opened;
}

function originOf(server: Server): string {
  const address = server.address();
  return `http://localhost:${typeof address === 'object' ? address?.port : ''}`;
}

async function bundle(): Promise<string> {
  const entry = fileURLToPath(new URL('../backend/embeddedFirebase/suite/page.ts', import.meta.url));
  const result = await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, minify: false, lib: { entry, formats: ['es'], fileName: 'suite' } },
  });
  // `build` may return one result, several, or a watcher. A watcher has no `output` and ends in
  // the error; otherwise the first chunk is the bundled entry.
  const [output] = Array.isArray(result) ? result : [result];
  if (!output || !('output' in output)) throw new Error('The page was not built.');
  return output.output[0].code;
}
