import { randomUUID } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { WebSocket } from 'ws';
import { isManageable, LARGEST_REQUEST } from '../callers/shape';
import { openShare } from '../callers/shares';
import type { AddressFor, Verify } from '../contracts';
import { isRecord } from '../http';
import { beginCompression } from './compression';
import type { Database } from './database';
import { createFrameReader } from './frames';
import { createInbox } from './inbox';
import { Refusal } from './refusal';
import { createSession, type Session } from './session';

export interface Connection {
  readonly session: Session;
  /** Ends the connection when nothing has been heard since the last check. */
  checkPulse(): void;
  close(): void;
}

const LARGEST_OWN_WRITE = 16 * 1024 * 1024;
/**
 * Frames of fewer bytes, alone or as parts of a long message, and how many may come from one look at the pulse to the next.
 * Clients send a few, but ten thousand can arrive as one piece, and everybody waits while they are read.
 */
const CRUMB = { alone: 20, part: 1000 };
const MOST_CRUMBS = 1000;

/** Carries a client's requests over its websocket. Whatever it sends, only its own connection can suffer. */
export function openConnection(
  socket: WebSocket,
  request: IncomingMessage,
  {
    database,
    verify,
    addressFor,
    closed,
  }: { database: Database; verify: Verify; addressFor: AddressFor; closed(): void },
): Connection {
  let heard = true;
  let crumbs = 0;
  const share = openShare(request, () => {
    socket.terminate();
    session.closeListeners();
  });
  const count = () => share.hold(frames.held() + inbox.held() + session.held + socket.bufferedAmount);
  const transmit = (message: Buffer) => {
    const compression = beginCompression(share, message.length);
    // No 'drain' follows when compression has made a long answer short.
    socket.send(message, { binary: false, compress: compression !== undefined }, () => {
      compression?.end();
      count();
      inbox.proceed();
    });
    count();
  };
  // As bytes at once: the library would go through a text twice.
  const send = (type: 'c' | 'd', data: object) => transmit(Buffer.from(JSON.stringify({ t: type, d: data })));
  const reply = (id: number, status: string, data: unknown = '') => send('d', { r: id, b: { s: status, d: data } });

  const session = createSession(database, {
    verify: (token) => verify(token, request.socket),
    became: share.belongsTo,
    send: transmit,
    push: (action, body) => send('d', { a: action, b: body }),
  });

  function refuse(id: number, error: unknown): void {
    if (error instanceof Refusal) {
      reply(id, error.status, error.message);
      // What its client has sent along would be refused as a stranger's. After a reconnect it is sent again.
      if (error.status === 'invalid_token') socket.close();
      return;
    }
    console.error(error);
    reply(id, 'internal_error', 'Internal error');
  }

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
    if (socket.readyState !== socket.OPEN) return;
    if (share.caller !== 'admin' && !isManageable(text)) return refuseLarge(text);
    const message = parse(text);
    const data = message?.d;
    if (message?.t === 'c' && isRecord(data)) {
      if (data.t === 'p') send('c', { t: 'o', d: null });
      return;
    }
    if (!isRecord(data) || typeof data.r !== 'number' || typeof data.a !== 'string') return socket.close();
    answer(data.r, data.a, isRecord(data.b) ? data.b : {});
  }

  /** An unanswered write would be sent again for ever. */
  function refuseLarge(text: string): void {
    refuse(Number(/"r":(\d+)/.exec(text.slice(0, 100))?.[1]), new Refusal('too_big', 'The write is too large.'));
  }

  const inbox = createInbox(socket, share, receive);
  const frames = createFrameReader({
    longest: () => (share.caller === 'admin' ? LARGEST_OWN_WRITE : LARGEST_REQUEST),
    message: inbox.add,
    tooLong: refuseLarge,
  });

  function close(): void {
    socket.off('close', close);
    socket.terminate();
    share.end();
    session.end();
    closed();
  }

  /** Whether a frame is still to be read. */
  function hear(bytes: number): boolean {
    heard = true;
    const isOpen = socket.readyState === socket.OPEN;
    const isCrumb = bytes < (frames.held() > 0 ? CRUMB.part : CRUMB.alone);
    // Whoever was told to leave can go on sending for half a minute.
    if ((isCrumb || !isOpen) && share.caller !== 'admin' && ++crumbs > MOST_CRUMBS) socket.terminate();
    return isOpen;
  }

  socket.on('message', (frame: Buffer) => {
    if (!hear(frame.length)) return;
    inbox.took(frame.length);
    frames.read(frame);
    count();
  });
  socket.on('pong', () => hear(0));
  socket.on('error', () => socket.terminate());
  socket.on('close', close);
  // Over TLS, clients come back to the host that stands here.
  send('c', {
    t: 'h',
    d: { ts: Date.now(), v: '5', h: addressFor(request).replace(/^https?:\/\//, ''), s: randomUUID() },
  });

  return {
    session,
    close,
    checkPulse() {
      if (!heard) return socket.terminate();
      [heard, crumbs] = [false, 0];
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
