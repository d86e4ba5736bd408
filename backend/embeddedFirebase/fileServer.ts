import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { basename, extname, join, sep } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import { POLICIES, POLICY } from './policies';

/** Files of our own for browsers, by names like "/index.html". */
export interface FileServer {
  has(name: string): boolean;
  /** False when there is no such file, or the request wants something else than to read. */
  send(request: IncomingMessage, response: ServerResponse, name: string, cacheControl?: string): Promise<boolean>;
}

const TYPES: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  // Apple's name for it has no ending.
  '.apple-app-site-association': 'application/json',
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
const COMPRESSIBLE = /^(text\/|application\/json|image\/svg|font\/ttf)/;

type Encoding = 'br' | 'gzip' | 'identity';

const encoders: Readonly<Record<Encoding, (data: Buffer) => Promise<Buffer>>> = {
  br: (data) => promisify(brotliCompress)(data, { params: { [constants.BROTLI_PARAM_QUALITY]: 10 } }),
  gzip: (data) => promisify(gzip)(data),
  identity: async (data) => data,
};

export function createFileServer(folder: string): FileServer {
  // Only files that were there at the start can be asked for: no address is ever turned into a path. They stay as they
  // were, for pages that are open still need them when the next build takes their place.
  const files = new Map(
    listFiles(folder).map((file) => [`/${file.split(sep).join('/')}`, readFileSync(join(folder, file))]),
  );
  const encoded = new Map<string, Promise<Buffer>>();
  // The build has compressed what takes long.
  for (const [name, data] of files)
    if (name.endsWith('.br')) encoded.set(`br ${name.slice(0, -3)}`, Promise.resolve(data));

  return {
    has: (name) => files.has(name),
    async send(request, response, name, cacheControl = 'no-cache') {
      const file = files.get(name);
      if (!file || (request.method !== 'GET' && request.method !== 'HEAD')) return false;
      const type = TYPES[extname(name) || `.${basename(name)}`] ?? 'application/octet-stream';
      const encoding = COMPRESSIBLE.test(type) ? chooseEncoding(request) : 'identity';
      const key = `${encoding} ${name}`;
      const body = encoded.get(key) ?? encoders[encoding](file);
      encoded.set(key, body);

      const data = await body;
      response.setHeader('Cache-Control', cacheControl);
      response.setHeader(POLICY, POLICIES.page);
      response.setHeader('Vary', 'Origin, Accept-Encoding');
      if (encoding !== 'identity') response.setHeader('Content-Encoding', encoding);
      response.writeHead(200, { 'Content-Type': type, 'Content-Length': data.length });
      response.end(request.method === 'HEAD' ? undefined : data);
      return true;
    },
  };
}

function listFiles(folder: string): string[] {
  if (!existsSync(folder)) return [];
  const names = readdirSync(folder, { recursive: true, encoding: 'utf8' });
  return names.filter((name) => !/^\.(?!well-known)/.test(name) && statSync(join(folder, name)).isFile());
}

function chooseEncoding({ headers }: IncomingMessage): Encoding {
  const accepted = String(headers['accept-encoding'] ?? '');
  if (/\bbr\b/.test(accepted)) return 'br';
  return /\bgzip\b/.test(accepted) ? 'gzip' : 'identity';
}
