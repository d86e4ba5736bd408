import type { IncomingMessage } from 'node:http';
import { fileURLToPath } from 'node:url';
import { isAtThisMachine } from './callers/machine';
import type { Store, Verify } from './contracts';
import { createFileServer } from './fileServer';
import { bearer, HttpError, readJson, sendJson } from './http';
import type { Handler } from './web';

const KEPT = 200;
/** Room for the largest report. */
const LARGEST_MESSAGE = 48_000_000;

export interface OutboxOptions {
  store: Store;
  verify: Verify;
  /** Whether everybody who seems to call from this machine really sits at it. */
  isDirect: boolean;
  /** Whether somebody can read its e-mails, now or after the next start. */
  hasReaders: boolean;
}

/**
 * The server's own pages: what links in e-mails open without the app, and the e-mails and pushes that stayed here. The
 * latter carry links that open accounts, so only this machine may read them.
 */
export function createPages({ store, verify, isDirect, hasReaders }: OutboxOptions): Handler {
  store.migrate('outbox', ['CREATE TABLE outbox (id INTEGER PRIMARY KEY, json TEXT NOT NULL)']);
  const files = createFileServer(fileURLToPath(new URL('../pages', import.meta.url)));

  const save = (message: object) =>
    store.write(() => {
      store.statement('INSERT INTO outbox (json) VALUES (?)').run(JSON.stringify(message));
      store.statement('DELETE FROM outbox WHERE id <= (SELECT MAX(id) FROM outbox) - ?').run(KEPT);
    });
  const list = () => store.statement('SELECT json FROM outbox ORDER BY id DESC').all();

  function checkReader(request: IncomingMessage): void {
    if (isDirect && isAtThisMachine(request)) return;
    throw new HttpError(403, 'PERMISSION_DENIED', 'The outbox can be read on the machine that the server runs on.');
  }

  return async (request, response, { pathname }) => {
    if (pathname === '/__/auth/action') return files.send(request, response, '/action.html');
    if (pathname.startsWith('/__/pages/')) return files.send(request, response, pathname.slice('/__/pages'.length));
    if (pathname !== '/outbox' && pathname !== '/outbox/messages') return false;
    if (request.method === 'POST') {
      if (verify(bearer(request) ?? '', request.socket) !== 'admin') throw new HttpError(403, 'PERMISSION_DENIED', '');
      const message = await readJson(request, LARGEST_MESSAGE);
      // Its sender has to learn that nobody gets it.
      if (message.channel === 'mail' && !hasReaders) {
        throw new HttpError(503, 'UNAVAILABLE', 'Nobody can read e-mails here: name your mail server in SMTP_URL.');
      }
      await save(message);
      sendJson(response, {});
      return true;
    }
    checkReader(request);
    if (pathname === '/outbox') return files.send(request, response, '/outbox.html');
    sendJson(
      response,
      list().map(({ json }) => JSON.parse(String(json))),
    );
    return true;
  };
}
