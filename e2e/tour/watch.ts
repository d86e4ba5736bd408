import type { Page, Request } from 'playwright-core';

const QUIET_MS = 700;
const PATIENCE_MS = 25_000;
const LOADING = '[role=progressbar]:not([aria-valuenow]), [aria-busy=true]';

export type Watch = Awaited<ReturnType<typeof watch>>;

/** Listens to everything that goes wrong behind a page's screen. Call it before the page is loaded. */
export async function watch(page: Page) {
  const findings = new Set<string>();
  const pending = new Set<Request>();
  const targets = new Map<string, string>();
  let lastActive = 0;
  const stir = () => void (lastActive = Date.now());
  const pathOf = (request: Request) => request.url().replace(/^\w+:\/\/localhost:\d+|\?.*/g, '');

  page.on('pageerror', (error) => findings.add(`page error: ${error.message}`));
  page.on('console', (message) => {
    // The browser's own line about a failed request is told below, with its address.
    if (message.type() === 'error' && !message.text().startsWith('Failed to load resource')) {
      findings.add(`console error: ${message.text()}`);
    }
  });

  page.on('request', (request) => {
    if (request.isNavigationRequest()) pending.clear();
    // Firestore's channel stays open.
    if (!pathOf(request).endsWith('/channel')) return void pending.add(request);
    stir();
    for (const message of new URLSearchParams(request.postData() ?? '').values()) {
      const id = /"addTarget".*"targetId":(\d+)/.exec(message)?.[1];
      if (id) targets.set(id, message.replace(/.*"addTarget":|projects\/[^"]*?\/documents/g, ''));
    }
  });
  page.on('requestfinished', (request) => pending.delete(request) && stir());
  page.on('requestfailed', (request) => {
    pending.delete(request);
    const reason = request.failure()?.errorText;
    if (reason !== 'net::ERR_ABORTED') findings.add(`failed request: ${reason} ${pathOf(request)}`);
  });
  page.on('response', (response) => {
    const kind = response.status() === 403 ? 'refused' : 'failed request';
    if (response.status() >= 400) findings.add(`${kind}: ${response.status()} ${pathOf(response.request())}`);
  });

  // Both databases refuse inside an open connection, and a listener may swallow that.
  page.on('websocket', (socket) => {
    const asked = new Map<string | undefined, string>();
    const numberOf = (frame: string) => /"r":(\d+)/.exec(frame)?.[1];
    socket.on('framesent', ({ payload }) => asked.set(numberOf(String(payload)), String(payload)));
    socket.on('framereceived', ({ payload }) => {
      stir();
      const frame = String(payload);
      if (frame.includes('"permission_denied"')) findings.add(`refused: ${asked.get(numberOf(frame)) ?? frame}`);
    });
  });
  await page.exposeFunction('onChannel', (text: string) => {
    stir();
    for (const change of text.split('"targetChange"').filter((part) => part.includes('insufficient permissions'))) {
      findings.add(`refused: ${targets.get(/"targetIds":\s*\[\s*(\d+)/.exec(change)?.[1] ?? '') ?? change}`);
    }
  });
  await page.addInitScript(TAP_CHANNEL);
  await page.addInitScript(KEEP_CONSOLE);

  return {
    /** What was found since the last call. */
    take(): string[] {
      const found = [...findings];
      findings.clear();
      return found;
    },
    /** Waits until the page shows something, and nothing loads or changes any more. */
    async settle(): Promise<void> {
      const end = Date.now() + PATIENCE_MS;
      let last = 0;
      stir();
      while (pending.size > 0 || Date.now() - lastActive < QUIET_MS) {
        const { size, busy } = await page.evaluate(readProgress, LOADING);
        if (busy || size !== last) stir();
        last = size;
        if (Date.now() > end) {
          findings.add(`never at rest: ${busy || [...pending].map(pathOf).join(' ') || 'it keeps changing'}`);
          return;
        }
        await page.waitForTimeout(175);
      }
    },
  };
}

function readProgress(loading: string) {
  const sign = [...document.querySelectorAll(loading)].find(
    (one) => !one.closest('[inert]') && one.checkVisibility({ visibilityProperty: true }),
  );
  const busy = document.body.innerText.trim() ? sign?.outerHTML.replace(/ class=".*?"/g, '') : 'the page is blank';
  return { size: document.querySelectorAll('*').length, busy };
}

/** A released build silences the console. */
const KEEP_CONSOLE = `{
  const { error } = console;
  Object.defineProperty(console, 'error', { get: () => error, set() {} });
}`;

/** Playwright gives a body only once it has ended, which that of the channel does not. */
const TAP_CHANNEL = `{
  const plainFetch = fetch;
  window.fetch = async (...args) => {
    const response = await plainFetch(...args);
    if (response.url.includes('/channel')) {
      const text = response.clone().body?.pipeThrough(new TextDecoderStream());
      text?.pipeTo(new WritableStream({ write: (chunk) => void onChannel(chunk) })).catch(() => {});
    }
    return response;
  };
  const plainSend = XMLHttpRequest.prototype.send;
  XMLHttpRequest.prototype.send = function (body) {
    let read = 0;
    this.addEventListener('progress', () => {
      if (this.responseURL.includes('/channel')) onChannel(this.responseText.slice(read, (read = this.responseText.length)));
    });
    plainSend.call(this, body);
  };
}`;
