/*
 * Ties one websocket to one session. Frames are joined into messages, parsed and passed to the
 * session as numbered requests; each result or failure goes back under the number of its request,
 * while the session pushes data of its own over the same socket. The `heard` flag links the
 * socket's listeners with the regular pulse check. However the socket ends, `close` releases the
 * session and tells the owner.
 */
import { randomUUID } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { WebSocket } from 'ws';
import type { Verify } from '../contracts';
import { isRecord } from '../http';
import type { Database } from './database';
import { createFrameReader } from './frames';
import { Refusal } from './refusal';
import { createSession, type Session } from './session';

export interface Connection {
  readonly session: Session;
  /** Ends the connection when nothing has been heard since the last check. */
  checkPulse(): void;
  close(): void;
}

/** Carries a client's requests over its websocket. Whatever it sends, only its own connection can suffer. */
export function openConnection(
  socket: WebSocket,
  request: IncomingMessage,
  { database, verify, closed }: { database: Database; verify: Verify; closed(): void },
): Connection {
  let heard = true;
  const send = (type: 'c' | 'd', data: object) => socket.send(JSON.stringify({ t: type, d: data }));
  // The default also replaces an undefined that is passed on purpose, so a request without a
  // result is answered with '' as its data.
  const reply = (id: number, status: string, data: unknown = '') => send('d', { r: id, b: { s: status, d: data } });

  const session = createSession(database, {
    verify: (token) => verify(token, request.socket),
    send: (message) => socket.send(message, { binary: false }),
    push: (action, body) => send('d', { a: action, b: body }),
  });

  function refuse(id: number, error: unknown): void {
    // The client gets to see the text of a `Refusal`; other errors are logged here and reach it as
    // a bare internal error.
    if (error instanceof Refusal) return reply(id, error.status, error.message);
    console.error(error);
    reply(id, 'internal_error', 'Internal error');
  }

  // The session may throw at once or return a promise that rejects; both ways end in `refuse`. An
  // answer that has to wait for its promise can be overtaken by those to later requests.
  function answer(id: number, action: string, body: Record<string, unknown>): void {
    try {
      const result = session.answer(action, body);
      if (result instanceof Promise) {
        result.then(
          () => reply(id, 'ok', undefined),
          (error: unknown) => refuse(id, error),
        );
      } else reply(id, 'ok', result);
    } catch (error) {
      refuse(id, error);
    }
  }

  function receive(text: string): void {
    const message = parse(text);
    const data = message?.d;
    if (message?.t === 'c' && isRecord(data)) {
      if (data.t === 'p') send('c', { t: 'o', d: null });
      return;
    }
    // Text that could not be parsed ends here too, as `data` is then undefined. Without a number
    // there is no request to answer, so the connection is closed.
    if (!isRecord(data) || typeof data.r !== 'number' || typeof data.a !== 'string') return socket.close();
    answer(data.r, data.a, isRecord(data.b) ? data.b : {});
  }

  const read = createFrameReader({
    message: receive,
    // The text is cut off and cannot be parsed, so a pattern picks out the request's number: a
    // beginning with "r":7 refuses request 7.
    tooLong(beginning) {
      // An unanswered write would be sent again for ever.
      refuse(Number(/"r":(\d+)/.exec(beginning)?.[1]), new Refusal('too_big', 'A write may have at most 16 MB.'));
    },
  });

  function close(): void {
    // Must come first: terminating makes the socket emit 'close', which would end the session and
    // call `closed` a second time.
    socket.off('close', close);
    socket.terminate();
    session.end();
    closed();
  }

  socket.on('message', (data) => {
    heard = true;
    read(String(data));
  });
  socket.on('pong', () => (heard = true));
  socket.on('error', () => socket.terminate());
  socket.on('close', close);
  send('c', { t: 'h', d: { ts: Date.now(), v: '5', h: request.headers.host ?? '', s: randomUUID() } });

  return {
    session,
    close,
    checkPulse() {
      // The flag starts as true and each check clears it, so a client has the whole time between
      // two checks to send something or answer the ping. Terminating leads to `close` through the
      // socket's event.
      if (!heard) return socket.terminate();
      heard = false;
      socket.ping();
    },
  };
}

function parse(text: string): Record<string, unknown> | undefined {
  try {
    const message: unknown = JSON.parse(text);
    return isRecord(message) ? message : undefined;
  } catch {
    return undefined;
  }
}
