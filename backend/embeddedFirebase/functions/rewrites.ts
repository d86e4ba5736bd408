import { isRecord, parseJson } from '../http';

/** Addresses of the web app that functions answer, as firebase.json names them for the cloud. */
export type Rewrites = (path: string) => string | undefined;

/** Knows full paths and those that end in "**". The first that fits counts, also when it names a page. */
export function readRewrites(firebaseJson: string): Rewrites {
  const file = parseJson(firebaseJson);
  const hosting = isRecord(file) && isRecord(file.hosting) ? file.hosting : {};
  const all = Array.isArray(hosting.rewrites) ? hosting.rewrites.filter(isRecord) : [];
  const known = all.map(({ source, function: target }) => ({
    source: String(source),
    target: isRecord(target) ? String(target.functionId) : undefined,
  }));
  return (path) => known.find(({ source }) => fits(source, path))?.target;
}

function fits(source: string, path: string): boolean {
  return source.endsWith('**') ? path.startsWith(source.slice(0, -2)) : path === source;
}
