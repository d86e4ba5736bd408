import type { IncomingMessage, ServerResponse } from 'node:http';
import { LARGEST_REQUEST, weighWrites } from '../../callers/shape';
import { awaitTurn, shareOf } from '../../callers/shares';
import { parseJson, readBody, tooLarge } from '../../http';
import { asRecord, type Message } from '../wire';
import { type Channel, createChannel } from './channel';
import type { Service } from './service';

/**
 * The transport of the SDK's browser and React Native builds, two-way messages over plain requests:
 *   POST ?RID=…                opens a channel; the body brings headers and the first messages
 *   GET ?SID=…&AID=…           an answer that stays open for the server's messages; with CI=1 it ends after the first
 *   POST ?SID=…&AID=…          more messages from the client
 *   any ?SID=…&TYPE=terminate  the client leaves
 */
export interface WebChannel {
  answers(url: URL): boolean;
  handle(request: IncomingMessage, response: ServerResponse, url: URL): Promise<void>;
  /** Tells all clients to open a new channel, which they then do at once instead of after many seconds. */
  close(): void;
}

const address = /^\/google\.firestore\.v1\.Firestore\/(Listen|Write)\/channel$/;

/** Messages are encoded like form fields, which makes them longer. */
const largestBody = 2 * LARGEST_REQUEST;
/** The SDK sends up to 1,000 messages at once. */
const mostFields = 1010;

type Form = ReadonlyMap<string, string>;

export function createWebChannel({ open }: Pick<Service, 'open'>): WebChannel {
  const channels = new Map<string, Channel>();

  function openChannel(request: IncomingMessage, url: URL, form: Form): Channel {
    const method = address.exec(url.pathname)?.[1] ?? '';
    const authorization = /^authorization:\s*(.*)$/im.exec(form.get('headers') ?? '')?.[1]?.trim();
    const channel = createChannel(
      request,
      (stream, share) => open({ method, authorization, socket: request.socket, share }, stream),
      () => channels.delete(channel.id),
    );
    channels.set(channel.id, channel);
    return channel;
  }

  return {
    answers: ({ pathname }) => address.test(pathname),
    async handle(request, response, url) {
      const { searchParams: query } = url;
      const id = query.get('SID');
      const [known, share] = [channels.get(id ?? ''), shareOf(request)];
      share?.belongsTo(known?.share.caller ?? null);
      const body = request.method === 'POST' ? await readBody(request, largestBody) : Buffer.alloc(0);
      if (query.get('TYPE') === 'terminate') {
        known?.end();
        // Some clients fail on an answer without a body.
        response.writeHead(200).end('ok');
        return;
      }
      if (!known && (id || request.method !== 'POST')) {
        // The SDK looks for these words before it opens a new channel.
        response.writeHead(400, { 'Content-Type': 'text/plain' }).end('Unknown SID');
        return;
      }
      const last = Number(query.get('AID') ?? 0);
      if (request.method !== 'POST') {
        await awaitTurn(share, 0, () => known?.attach(response, last, query.get('CI') === '1'));
        return;
      }
      const form = await awaitTurn(share, body.length, () => readForm(body.toString()));
      const messages: { message: Message; weight: number }[] = [];
      for (const text of textsOf(form)) {
        const message = await awaitTurn(share, text.length, () => asRecord(parseJson(text), 'A message'));
        messages.push({ message, weight: weighWrites(message, text.length) });
      }
      const channel = known ?? openChannel(request, url, form);
      const offset = Number(form.get('ofs') ?? 0);
      for (const [index, { message, weight }] of messages.entries()) {
        await awaitTurn(share, weight, () => channel.receive([message], offset + index));
      }
      // Only now, or the client's next messages could overtake these.
      if (known) channel.acknowledge(response, last);
      else channel.greet(response);
    },
    close() {
      for (const { stream } of channels.values()) stream.close();
    },
  };
}

function readForm(body: string): Form {
  if (body.split('&', mostFields + 1).length > mostFields) throw tooLarge();
  return new Map(new URLSearchParams(body));
}

function textsOf(form: Form): string[] {
  const count = Math.min(Number(form.get('count') ?? 0), form.size);
  return Array.from({ length: count }, (_, i) => form.get(`req${i}___data__`) ?? '');
}
