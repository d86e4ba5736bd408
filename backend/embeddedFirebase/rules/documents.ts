import type { Caller, ReadDocument, StoredDocument } from '../contracts';
import { refuse, type RuleFunction } from './compiler';
import { DocumentPath, Fields, fromJson, fromValue } from './fields';

/** The documents that a rule may look up. The cloud allows only so many for one request, so the same holds here. */
export class Documents {
  private readonly found = new Map<string, StoredDocument | null>();

  constructor(
    private readonly read: ReadDocument,
    private readonly limit: number,
  ) {}

  find(path: string): StoredDocument | null {
    const known = this.found.get(path);
    if (known !== undefined) return known;
    if (this.found.size >= this.limit) refuse();
    const document = this.read(path);
    this.found.set(path, document);
    return document;
  }
}

/** A function of the language that looks up a document in the `Documents` at this place of the frame. */
export function lookUp(place: number, answer: (document: StoredDocument | null) => unknown): RuleFunction {
  return {
    inputs: 1,
    run(frame, [path]) {
      const documents = frame[place];
      if (!(path instanceof DocumentPath && documents instanceof Documents)) return refuse();
      return answer(documents.find(path.path));
    },
  };
}

export const exists = (document: StoredDocument | null): boolean => document !== null;

/** What `get` answers; a missing document has no answer. */
export const content = (document: StoredDocument | null): Fields => resource(document) ?? refuse();

export function resource(document: StoredDocument | null): Fields | null {
  if (!document) return null;
  const id = document.path.slice(document.path.lastIndexOf('/') + 1);
  return new Fields({ data: new Fields(document.fields, fromValue), id, __name__: new DocumentPath(document.path) });
}

/** `request.auth`. */
export function identity(caller: Exclude<Caller, 'admin'>): Fields | null {
  return caller && new Fields({ uid: caller.sub, token: new Fields(caller, fromJson) });
}
