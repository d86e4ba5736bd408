import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join, sep } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.ttf': 'font/ttf',
  '.mp4': 'video/mp4',
  '.mp3': 'audio/mpeg',
};
const COMPRESSED = /^(text\/|application\/json|image\/svg|font\/ttf)/;

type Encoding = 'br' | 'gzip' | 'identity';

const encoders: Record<Encoding, (data: Buffer) => Promise<Buffer>> = {
  br: (data) => promisify(brotliCompress)(data, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
  gzip: (data) => promisify(gzip)(data),
  identity: async (data) => data,
};

/** Serves the built web app. Any address that is no file is a screen of the app, so it gets the page. */
export function createWebsite(folder: string) {
  // Only files that were there at the start can be asked for: no address is ever turned into a path.
  const paths = new Map(listFiles(folder).map((file) => [`/${file.split(sep).join('/')}`, join(folder, file)]));
  const ready = new Map<string, Promise<Buffer>>();

  return async (request: IncomingMessage, response: ServerResponse, path: string): Promise<boolean> => {
    // A page from before an update may ask for parts that are gone: it must not get a page in their place.
    const name = paths.has(path) || path.startsWith('/assets/') ? path : '/index.html';
    const file = paths.get(name);
    if (!file || (request.method !== 'GET' && request.method !== 'HEAD')) return false;
    const type = TYPES[extname(name)] ?? 'application/octet-stream';
    const encoding = COMPRESSED.test(type) ? chooseEncoding(request) : 'identity';
    const key = `${encoding} ${file}`;
    const body = ready.get(key) ?? encoders[encoding](readFileSync(file));
    ready.set(key, body);

    const data = await body;
    const hashed = name.startsWith('/assets/');
    response.setHeader('Cache-Control', hashed ? 'public, max-age=31536000, immutable' : 'no-cache');
    response.setHeader('Vary', 'Origin, Accept-Encoding');
    if (encoding !== 'identity') response.setHeader('Content-Encoding', encoding);
    response.writeHead(200, { 'Content-Type': type, 'Content-Length': data.length });
    response.end(request.method === 'HEAD' ? undefined : data);
    return true;
  };
}

function listFiles(folder: string): string[] {
  if (!existsSync(folder)) return [];
  const names = readdirSync(folder, { recursive: true, encoding: 'utf8' });
  return names.filter((name) => !name.startsWith('.') && statSync(join(folder, name)).isFile());
}

function chooseEncoding({ headers }: IncomingMessage): Encoding {
  const accepted = String(headers['accept-encoding'] ?? '');
  if (/\bbr\b/.test(accepted)) return 'br';
  return /\bgzip\b/.test(accepted) ? 'gzip' : 'identity';
}
