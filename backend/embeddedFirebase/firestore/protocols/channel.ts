import { randomBytes } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { openShare, type Share, shareOf } from '../../callers/shares';
import type { HttpError } from '../../http';
import { publicError } from '../errors';
import type { Message } from '../wire';
import type { Session, Stream } from './stream';

/** One client's channel: messages to it wait in a queue until it has confirmed them. */
export interface Channel {
  readonly id: string;
  readonly stream: Stream;
  readonly share: Share;
  /** Answers the request that opened the channel. */
  greet(response: ServerResponse): void;
  /** Takes messages from the client; `offset` counts those before them, since a client repeats what it is unsure of. */
  receive(messages: readonly Message[], offset: number): void;
  /** Answers a request that brought messages. The client has seen those from here up to the number `last`. */
  acknowledge(response: ServerResponse, last: number): void;
  /** Sends what follows `last` over this response from now on; `once` ends it after the first data. */
  attach(response: ServerResponse, last: number, once: boolean): void;
  end(): void;
}

const heartbeat = 30_000;
const patience = 60_000;
const farewell = 5000;
/** Clients keep a response whole and search it for each message, so it ends now and then and they ask for the next. */
const longestResponse = { bytes: 200_000, milliseconds: 5 * 60_000 };

export function createChannel(
  request: IncomingMessage,
  open: (stream: Stream, share: Share) => Session,
  forget: () => void,
): Channel {
  const id = randomBytes(16).toString('base64url');
  let queue: { number: number; text: string; bytes: number }[] = [];
  let queued = 0;
  let nextNumber = 1;
  let lastSent = 0;
  let received = 0;
  let back: { response: ServerResponse; once: boolean; bytes: number; since: number } | null = null;
  let over = false;
  let absence: NodeJS.Timeout | undefined;
  const beat = setInterval(() => push('["noop"]'), heartbeat);

  const stream: Stream = {
    send(message) {
      if (!over) push(`[${JSON.stringify(message)}]`);
    },
    fail({ code, status, message }: HttpError) {
      push(`[${JSON.stringify({ error: { code, status, message } })}]`);
      finish(farewell);
    },
    close() {
      push('["close"]');
      finish(farewell);
    },
  };
  let session: Session | undefined;
  const share = openShare(request, () => {
    back?.response.destroy();
    [back, queue] = [null, []];
    finish(0);
  });
  awaitClient();

  function count(): void {
    share.hold(queued + (session?.held ?? 0));
  }

  function push(text: string): void {
    if (over) return;
    // Counting also joins the text: JSON comes in pieces of 16 KB, and the garbage collector would move each that waits here.
    const bytes = Buffer.byteLength(text);
    queue.push({ number: nextNumber++, text, bytes });
    queued += bytes;
    count();
    flush();
  }

  function forgetUpTo(last: number): void {
    queue = queue.filter(({ number }) => number > last);
    queued = queue.reduce((sum, { bytes }) => sum + bytes, 0);
    count();
  }

  function flush(): void {
    if (!back) return;
    const news = queue.slice(queue.findLastIndex(({ number }) => number <= lastSent) + 1);
    if (news.length === 0) return;
    const text = frame(`[${news.map((message) => `[${message.number},${message.text}]`).join(',')}]`);
    back.response.write(text);
    back.bytes += text.length;
    lastSent = nextNumber - 1;
    const tooLong = back.bytes > longestResponse.bytes || Date.now() - back.since > longestResponse.milliseconds;
    if (back.once || tooLong) detach();
  }

  /** What the client has not fetched of a response stays in memory, whatever it confirms. */
  function release(): void {
    const response = back?.response;
    back = null;
    if (response) shareOf(response.end().req)?.hold(response.writableLength);
  }

  function detach(): void {
    release();
    awaitClient();
  }

  /** Without a way back to it for a minute, the client is gone. */
  function awaitClient(): void {
    clearTimeout(absence);
    if (over) return;
    absence = setTimeout(() => finish(0), patience);
  }

  /** For a while the client can still fetch the last message, should it have missed it. */
  function finish(delay: number): void {
    if (over) return;
    over = true;
    clearInterval(beat);
    clearTimeout(absence);
    session?.end();
    release();
    setTimeout(() => {
      share.end();
      forget();
    }, delay).unref();
  }

  return {
    id,
    stream,
    share,
    greet: (response) => sendText(response, frame(JSON.stringify([[0, ['c', id, '', 8, 12, heartbeat]]]))),
    acknowledge(response, last) {
      forgetUpTo(last);
      sendText(response, frame(JSON.stringify([back ? 1 : 0, lastSent, 0])));
    },
    receive(messages, offset) {
      const news = messages.slice(Math.max(0, received - offset));
      received = Math.max(received, offset + messages.length);
      for (const message of news) if (!over) deliver(message);
    },
    attach(response, last, once) {
      forgetUpTo(last);
      lastSent = last;
      release();
      clearTimeout(absence);
      response.writeHead(200, textHeaders).flushHeaders();
      back = { response, once, bytes: 0, since: Date.now() };
      response.on('close', () => {
        if (back?.response === response) detach();
      });
      flush();
      if (over) detach();
    },
    end: () => finish(0),
  };

  function deliver(message: Message): void {
    try {
      session ??= open(stream, share);
      session.receive(message);
    } catch (error) {
      stream.fail(publicError(error));
    }
  }
}

/** Clients count the length in UTF-16 units, as JavaScript does. */
const frame = (text: string) => `${text.length}\n${text}`;

const textHeaders = {
  'Content-Type': 'text/plain; charset=utf-8',
  // Browsers hold back the first kilobyte of a text whose type they may guess.
  'X-Content-Type-Options': 'nosniff',
  'Cache-Control': 'no-cache, no-store',
  // Proxies that collect an answer before they pass it on would never pass on one that stays open.
  'X-Accel-Buffering': 'no',
};

const sendText = (response: ServerResponse, text: string) => void response.writeHead(200, textHeaders).end(text);
