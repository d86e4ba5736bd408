import type { Caller, DatabaseRules, FirestoreRules, Json, StorageRules } from './contracts';
import { createLimit } from './limits';

interface AllRules {
  database: DatabaseRules;
  firestore: FirestoreRules;
  storage: StorageRules;
}

/** In characters. Every account has some documents of its own, as for the version of its app. */
const LARGEST_DOCUMENT = 1000;
/** Devices register for pushes before their owner has joined a company, and again with each sign-in and each opened page. */
const registrations = createLimit(50, 24 * 60);
const MOST_DEVICES = 5;

/**
 * The rules of a server that takes people by invitation only: until a company has taken an account in, it stores next to
 * nothing. `read` gives what stands in the Realtime Database.
 */
export function byInvitation({ database, firestore, storage }: AllRules, read: (path: string) => Json): AllRules {
  const mayStore = (caller: Caller, isLittle: (uid: string) => boolean) =>
    caller === null ||
    caller === 'admin' ||
    caller.developer === true ||
    read(`UsersCompanies/${caller.sub}`) !== null ||
    isLittle(caller.sub);

  const mayRegister = (uid: string, device: string) => {
    const devices = Object.keys(read(`DeviceTokens/${uid}`) ?? {});
    return (devices.includes(device) || devices.length < MOST_DEVICES) && registrations.use(uid);
  };

  return {
    database: {
      ...database,
      write: (changes, caller, stored, now) =>
        database.write(changes, caller, stored, now) &&
        mayStore(caller, (uid) =>
          changes.every(
            ([[branch, , device = ''], value]) =>
              value === null ||
              branch === 'LateHours' ||
              (branch === 'DeviceTokens' && changes.length === 1 && mayRegister(uid, device)),
          ),
        ),
    },
    firestore: {
      ...firestore,
      write: (changes, caller, documents) =>
        firestore.write(changes, caller, documents) &&
        mayStore(caller, () =>
          changes.every(({ after }) => JSON.stringify(after?.fields ?? {}).length <= LARGEST_DOCUMENT),
        ),
    },
    storage: {
      // Photos of late hours come from former members.
      allows: (method, name, caller, objects, documents) =>
        storage.allows(method, name, caller, objects, documents) &&
        (method !== 'create' || mayStore(caller, (uid) => read(`FormerMembers/${uid}`) !== null)),
    },
  };
}
