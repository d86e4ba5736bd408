import { inflateSync } from 'node:zlib';
import type { Auth } from 'firebase/auth';

/** One call of the app server, as the app makes it. */
export async function post(url: string, auth: Auth | null, path: string, body: object) {
  const token = await auth?.currentUser?.getIdToken();
  const response = await fetch(`${url}/api/v1/${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', ...(token ? { Authorization: `Bearer ${token}` } : {}) },
    body: JSON.stringify(body),
  });
  const reply: { data?: string; name?: string; type?: string; error?: string } = await response.json();
  return { status: response.status, ...reply, file: Buffer.from(reply.data ?? '', 'base64') };
}

/** The pieces of text on each page of one of our PDFs, in the order in which they were drawn. */
export function readPdf(file: Buffer): string[][] {
  const source = file.toString('latin1');
  const objectOf = (id = '') => source.slice(source.indexOf(`\n${id} 0 obj`)).split('endobj', 1)[0] ?? '';
  const streamOf = (id?: string) =>
    inflateSync(Buffer.from(objectOf(id).split('stream\n')[1] ?? '', 'latin1')).toString();
  const codesIn = (text: string) => (text.match(/[\da-f]{4}/g) ?? []).map((code) => parseInt(code, 16));

  // Each font lists the characters of its glyphs.
  const fonts = new Map<string | undefined, string[]>();
  for (const [, name, id] of source.matchAll(/\/(F\d+) (\d+) 0 R/g)) {
    if (fonts.has(name)) continue;
    const lists = streamOf(/\/ToUnicode (\d+)/.exec(objectOf(id))?.[1]).match(/\[.*\]/g) ?? [];
    fonts.set(
      name,
      (lists.join().match(/<.*?>/g) ?? []).map((codes) => String.fromCharCode(...codesIn(codes))),
    );
  }
  return [...source.matchAll(/\/Contents (\d+) 0 R/g)].map(([, id]) =>
    [...streamOf(id).matchAll(/\/(F\d+) [\d.]+ Tf\n([^]*?)\nET/g)].map(([, font, shown = '']) =>
      codesIn(shown.match(/<.*?>/g)?.join() ?? '')
        .map((glyph) => fonts.get(font)?.[glyph])
        .join(''),
    ),
  );
}
