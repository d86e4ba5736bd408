import type { Caller, DocumentChange, FirestoreRules } from '../contracts';
import { isRecord } from '../http';
import { content, Documents, exists, identity, lookUp, resource } from './documents';
import { Fields, Timestamp } from './fields';
import { provenBy } from './query';
import { ANY, serviceRules } from './service';

/** How many documents the rules may look up for one request. */
const LOOK_UPS = 10;
const LOOK_UPS_OF_BATCH = 20;

const NAMES = ['(before)', '(after)', 'request', 'resource'];

/** Reads firestore.rules. `file` is named in errors. */
export function firestoreRules(text: string, file = 'firestore.rules'): FirestoreRules {
  const permits = serviceRules(text, file, 'cloud.firestore', NAMES, {
    get: lookUp(0, content),
    exists: lookUp(0, exists),
    getAfter: lookUp(1, content),
    existsAfter: lookUp(1, exists),
  });

  return {
    get(path, document, caller, read) {
      if (caller === 'admin') return true;
      const documents = new Documents(read, LOOK_UPS);
      return permits(fullPath(path), 'get', [documents, documents, request(caller), resource(document)]);
    },
    list(parent, { from, where }, caller, read) {
      if (caller === 'admin') return true;
      const [collection] = Array.isArray(from) ? from : [];
      // A group of collections has no single path that a rule could stand at.
      if (!isRecord(collection) || collection.allDescendants === true) return false;
      const path = fullPath(parent === '' ? String(collection.collectionId) : `${parent}/${collection.collectionId}`);
      const documents = new Documents(read, LOOK_UPS);
      const known = new Fields({ data: provenBy(where) }, undefined, false);
      return permits([...path, ANY], 'list', [documents, documents, request(caller), known]);
    },
    write(changes, caller, read) {
      if (caller === 'admin') return true;
      const next = new Map(changes.map(({ path, after }) => [path, after]));
      const limit = changes.length > 1 ? LOOK_UPS_OF_BATCH : LOOK_UPS;
      const before = new Documents(read, limit);
      const after = new Documents((path) => next.get(path) ?? (next.has(path) ? null : read(path)), limit);
      return changes.every((change) => {
        const frame = [before, after, request(caller, change), resource(change.before)];
        return permits(fullPath(change.path), methodOf(change), frame);
      });
    },
  };
}

const fullPath = (path: string) => ['databases', '(default)', 'documents', ...path.split('/')];

const methodOf = ({ before, after }: DocumentChange) => (!after ? 'delete' : before ? 'update' : 'create');

/** The time of a write is that of its server timestamps, so that rules can ask for them. */
function request(caller: Exclude<Caller, 'admin'>, change?: DocumentChange): Fields {
  const after = change?.after ?? null;
  const time = new Timestamp(after?.updated ?? Date.now() * 1000);
  return new Fields({ auth: identity(caller), resource: resource(after), time });
}
