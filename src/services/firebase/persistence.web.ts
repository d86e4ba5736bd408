import { browserLocalPersistence, indexedDBLocalPersistence } from 'firebase/auth';

/** Where the sign-in outlives the page: the first that this browser allows. */
export const persistence = [indexedDBLocalPersistence, browserLocalPersistence];
