import { invalid, missing } from './errors';
import { isReserved } from './values/parseValue';
import { asText } from './wire';

/** On the wire a document has its full name, here only the path below "documents/". */
export interface Names {
  readonly database: string;
  full(path: string): string;
  /** The path of a document that a request names. */
  document(name: unknown): string;
  /** The path of a document or, as "", of the database itself. */
  parent(name: unknown): string;
}

const longestPart = 1500;

export function createNames(project: string): Names {
  const database = `projects/${project}/databases/(default)`;
  const root = `${database}/documents`;

  function parent(input: unknown): string {
    const name = asText(input, 'A name');
    if (name === root || name === database) return '';
    if (!name.startsWith(`${database}/`)) throw missing(`There is no database for "${name}", only "${database}".`);
    const path = name.slice(root.length + 1);
    const parts = path.split('/');
    if (!name.startsWith(`${root}/`) || parts.length % 2 !== 0 || !parts.every(isPart)) {
      throw invalid(`"${name}" does not name a document.`);
    }
    return path;
  }

  return {
    database,
    full: (path) => `${root}/${path}`,
    parent,
    document(name) {
      const path = parent(name);
      if (path === '') throw invalid(`"${String(name)}" does not name a document.`);
      return path;
    },
  };
}

/** The database file would cut a name off at a NUL, and keep one record in the place of another. */
const isPart = (part: string) =>
  !['', '.', '..'].includes(part) &&
  !part.includes('\0') &&
  !isReserved(part) &&
  Buffer.byteLength(part) <= longestPart;

/** "a/b/c/d" lies in the collection "a/b/c" under the id "d". */
export function splitPath(path: string): readonly [collection: string, id: string] {
  const slash = path.lastIndexOf('/');
  return [path.slice(0, slash), path.slice(slash + 1)];
}

export const lastPart = (path: string) => path.slice(path.lastIndexOf('/') + 1);
