import type { StorageRules, StoredObject } from '../contracts';
import { content, Documents, exists, identity, lookUp } from './documents';
import { Fields, Timestamp } from './fields';
import { serviceRules } from './service';

/** How many documents the rules may look up for one request. */
const LOOK_UPS = 2;

/** Reads storage.rules. `file` is named in errors. */
export function storageRules(text: string, file = 'storage.rules'): StorageRules {
  const permits = serviceRules(text, file, 'firebase.storage', ['(documents)', 'request', 'resource'], {
    'firestore.get': lookUp(0, content),
    'firestore.exists': lookUp(0, exists),
  });

  return {
    allows(method, name, caller, { stored, next }, read) {
      if (caller === 'admin') return true;
      const time = new Timestamp(Date.now() * 1000);
      const request = new Fields({ auth: identity(caller), resource: resource(next), time });
      const path = ['b', '(default)', 'o', ...name.split('/')];
      return permits(path, method, [new Documents(read, LOOK_UPS), request, resource(stored)]);
    },
  };
}

function resource(object: StoredObject | null): Fields | null {
  if (!object) return null;
  const { name, size, contentType, metadata } = object;
  return new Fields({ name, size: BigInt(size), contentType, metadata: new Fields(metadata) });
}
