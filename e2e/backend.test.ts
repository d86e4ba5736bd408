import { mkdtempSync, rmSync } from 'node:fs';
import { createServer, type Server } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Browser, BrowserContext, Page } from 'playwright-core';
import { build } from 'vite';
import { suites } from '../backend/data/suite/all';
import { startSuiteServer, type SuiteServer } from '../backend/data/suite/server';
import { openBrowser } from './browser';

const folder = mkdtempSync(join(tmpdir(), 'backend-'));
let pages: Server;
let backend: SuiteServer;
let browser: Browser;
let page: Page;

beforeAll(async () => {
  // The pages come from another origin than the services, as in development.
  const script = await bundle();
  pages = createServer((request, response) => {
    const isScript = request.url === '/suite.js';
    response.setHeader('Content-Type', isScript ? 'text/javascript' : 'text/html');
    response.end(isScript ? script : '<!doctype html><script type="module" src="/suite.js"></script>');
  });
  await new Promise<void>((resolve) => pages.listen(0, '127.0.0.1', resolve));
  backend = await startSuiteServer(folder, { origins: [originOf(pages)] });
  browser = await openBrowser();
  page = await openPage(await browser.newContext());
});

afterAll(async () => {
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
test.each(cases.map(([name]) => name))('%s', (name) =>
  page.evaluate(([name, port]) => window.suite.run(name, port), [name, backend.port] as const),
);

test('ten tabs of one person work at once', async () => {
  const context = await browser.newContext();
  for (let number = 0; number < 10; number++) {
    const tab = await openPage(context);
    await tab.evaluate(([number, port]) => window.suite.tab(number, port), [number, backend.port] as const);
  }
});

async function openPage(context: BrowserContext): Promise<Page> {
  const opened = await context.newPage();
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
  const entry = fileURLToPath(new URL('../backend/data/suite/page.ts', import.meta.url));
  const result = await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, minify: false, lib: { entry, formats: ['es'], fileName: 'suite' } },
  });
  const [output] = Array.isArray(result) ? result : [result];
  if (!output || !('output' in output)) throw new Error('The page was not built.');
  return output.output[0].code;
}
