import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { freePort } from '../../backend/embeddedFirebase/suite/freePort';

/** What a step waits for at most. */
const PATIENCE_MS = 60_000;

/** Ends with its input, and so also with tests that are interrupted. It leaves nothing behind. */
const BROWSER = `
  export DISPLAY=:$(Xvfb -displayfd 1 -screen 0 1600x1000x24 -nolisten tcp &)
  WebKitWebDriver --port=$0 &
  cat
  trap '' TERM
  kill 0
  wait
  until rm -rf "$HOME"; do sleep 1; done`;

const ENTER = '\uE007';

/** A window of Safari's engine, driven by the W3C's protocol. */
export async function openSafari({ width, height }: { width: number; height: number }) {
  const home = mkdtempSync(join(tmpdir(), 'ovanto-safari-'));
  // The bar above the page is else wider than a phone.
  mkdirSync(join(home, '.config/gtk-3.0'), { recursive: true });
  writeFileSync(join(home, '.config/gtk-3.0/gtk.css'), '* { min-width: 0; min-height: 0; padding: 0; font-size: 1px }');
  const port = await freePort();
  const env = {
    ...process.env,
    HOME: home,
    LC_ALL: 'en_US.UTF-8',
  };
  const browser = spawn('sh', ['-c', BROWSER, String(port)], {
    env,
    stdio: ['pipe', 'ignore', 'ignore'],
    detached: true,
  });
  const ended = once(browser, 'exit');

  const send = async <Value>(method: string, path: string, body?: object): Promise<Value> => {
    const answer = await fetch(`http://127.0.0.1:${port}/session${path}`, {
      method,
      body: body && JSON.stringify(body),
      // A browser that has crashed answers nothing.
      signal: AbortSignal.timeout(PATIENCE_MS),
    });
    const { value } = (await answer.json()) as { value: Value };
    if (!answer.ok) throw new Error(`${path}: ${JSON.stringify(value)}`);
    return value;
  };
  const until = async <Value>(look: () => Promise<Value>, wanted: string): Promise<NonNullable<Value>> => {
    for (const end = Date.now() + PATIENCE_MS; ; await pause(300)) {
      const found = await look().catch(() => undefined);
      if (found) return found;
      if (Date.now() > end) throw new Error(`Safari's engine never had ${wanted}.`);
    }
  };
  const { sessionId } = await until(
    () => send<{ sessionId: string }>('POST', '', { capabilities: {} }),
    'a window to show',
  );
  const post = (path: string, body: object = {}) => send('POST', `/${sessionId}${path}`, body);
  const run = <Value>(script: string, ...args: unknown[]) =>
    send<Value>('POST', `/${sessionId}/execute/sync`, { script, args });
  const act = (type: string, actions: object[]) => post('/actions', { actions: [{ type, id: type, actions }] });
  await post('/window/rect', { width, height });
  await post('/window/rect', { width, height: 2 * height - (await run<number>('return innerHeight')) });

  const page = {
    /** Where downloads arrive. */
    home,
    run,
    until,
    goto: (url: string) => post('/url', { url }),
    back: () => post('/back'),
    reload: () => post('/refresh'),
    shown: (text: string) => until(() => run('return document.body.innerText.includes(arguments[0])', text), text),
    /** Waits for what can be pressed and has this name, or a line with it. */
    find: (name: string) => until(() => run<object>(FIND, name), name),
    async press(name: string) {
      const origin = await page.find(name);
      const down = [
        { type: 'pointerMove', x: 0, y: 0, origin },
        { type: 'pointerDown', button: 0 },
      ];
      await act('pointer', [...down, { type: 'pointerUp', button: 0 }]);
      // See `rest` of the other journeys.
      await pause(600);
    },
    async enter(text: string) {
      const strokes = [...text, ENTER].flatMap((value) => ['keyDown', 'keyUp'].map((type) => ({ type, value })));
      await act('key', strokes);
    },
    async close() {
      browser.stdin.end();
      await ended;
    },
  };
  return page;
}

export type Safari = Awaited<ReturnType<typeof openSafari>>;

/** Like a person, it scrolls there, and takes only what stands still and lies under nothing else. */
const FIND = `
  const name = arguments[0].toLowerCase();
  const isSeen = (e) => !e.closest('[inert], [aria-hidden=true], [aria-busy=true]') && e.getBoundingClientRect().width > 0;
  const isMeant = (e) => (e.ariaLabel || e.innerText).toLowerCase().split('\\n').some((line) => line.trim() === name);
  const all = [...document.querySelectorAll('button, a, input, textarea, [role]')];
  const found = all.filter((e) => isSeen(e) && isMeant(e)).at(-1);
  if (!found) return;
  found.scrollIntoView({ block: 'nearest' });
  const { x, y, width, height } = found.getBoundingClientRect();
  const place = name + x + ' ' + y;
  const isStill = window.lastPlace === place;
  window.lastPlace = place;
  return isStill && found.contains(document.elementFromPoint(x + width / 2, y + height / 2)) ? found : undefined;`;
