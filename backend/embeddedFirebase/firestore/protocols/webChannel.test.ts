import { createServer } from 'node:http';
import { sendError } from '../../http';
import { createWebChannel } from './webChannel';

/** A server that answers each {say} with the same {say}, and {stop} by closing the stream. */
async function startEcho() {
  const heard: unknown[] = [];
  const channels = createWebChannel({
    open: ({ method, authorization }, stream) => ({
      receive({ say, stop }) {
        heard.push(say);
        if (stop) stream.close();
        else stream.send({ say, method, authorization });
      },
      held: 0,
      end: () => void heard.push('end'),
    }),
  });
  const server = createServer((request, response) => {
    const url = new URL(request.url ?? '', 'http://localhost');
    channels.handle(request, response, url).catch((error: unknown) => sendError(response, error));
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const address = server.address();
  const root = `http://127.0.0.1:${typeof address === 'object' ? address?.port : 0}`;

  const call = (query: string) => fetch(`${root}/google.firestore.v1.Firestore/Listen/channel?VER=8&${query}`);
  const post = (query: string, offset: number, ...messages: readonly string[]) => {
    const parts = messages.map((message, i) => [`req${i}___data__`, message]);
    const headers = 'X-Other:1\r\nAuthorization:Bearer me';
    const form = { headers, count: String(messages.length), ofs: String(offset), ...Object.fromEntries(parts) };
    const body = new URLSearchParams(form);
    return fetch(`${root}/google.firestore.v1.Firestore/Listen/channel?VER=8&${query}`, { method: 'POST', body });
  };
  const open = async (...messages: readonly string[]) => {
    const greeting = await (await post('RID=1', 0, ...messages)).text();
    return /"c","([^"]+)"/.exec(greeting)?.[1] ?? greeting;
  };
  return { heard, call, post, open, stop: () => server.close() };
}

/** What the frames hold; each is its length in UTF-16 units, a line break and a JSON list. */
function readFrames(text: string): unknown[] {
  const [, length = '', rest = ''] = /^(\d+)\n([^]*)$/.exec(text) ?? [];
  if (text === '') return [];
  return [...JSON.parse(rest.slice(0, Number(length))), ...readFrames(rest.slice(Number(length)))];
}

const say = (text: string) => JSON.stringify({ say: text });
const said = (number: number, text: string) => [number, [{ say: text, method: 'Listen', authorization: 'Bearer me' }]];

test('messages reach both sides once and in order, whatever has to be repeated', async () => {
  const { heard, call, post, open, stop } = await startEcho();
  const id = await open(say('one 😀'), say('two'));
  const poll = async (last: number) => readFrames(await (await call(`SID=${id}&RID=rpc&AID=${last}&CI=1`)).text());
  expect(await poll(0)).toEqual([said(1, 'one 😀'), said(2, 'two')]);

  expect(readFrames(await (await post(`SID=${id}&AID=1`, 2, say('three'))).text())).toEqual([0, 2, 0]);
  await post(`SID=${id}&AID=1`, 2, say('three'), say('four'));
  expect(await poll(1)).toEqual([said(2, 'two'), said(3, 'three'), said(4, 'four')]);

  const streaming = call(`SID=${id}&RID=rpc&AID=4&CI=0`);
  await streaming;
  await post(`SID=${id}&AID=4`, 4, say('five'), JSON.stringify({ stop: true }));
  expect(readFrames(await (await streaming).text())).toEqual([said(5, 'five'), [6, ['close']]]);
  expect(heard).toEqual(['one 😀', 'two', 'three', 'four', 'five', undefined, 'end']);
  stop();
});

test('a broken request harms neither its own channel nor another', async () => {
  const { heard, call, post, open, stop } = await startEcho();
  const id = await open(say('one'));
  const statuses = [
    await post(`SID=${id}&AID=0`, 1, say('two'), '{"say":'),
    await post(`SID=${id}&AID=0`, 1, '"text"'),
    await post('RID=1', 0, '{'),
    await call('RID=rpc'),
    await call('SID=unknown&RID=rpc&AID=0'),
  ];
  expect(statuses.map(({ status }) => status)).toEqual([400, 400, 400, 400, 400]);
  expect(await statuses.at(-1)?.text()).toBe('Unknown SID');
  await post(`SID=${id}&AID=0`, 1, say('two'));
  expect(await (await call(`SID=${id}&TYPE=terminate`)).text()).not.toBe('');
  expect(heard).toEqual(['one', 'two', 'end']);
  stop();
});
