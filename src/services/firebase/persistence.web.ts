import { browserLocalPersistence, indexedDBLocalPersistence } from 'firebase/auth';

/**
 * Where the sign-in outlives the page: the first that this browser allows. A full database would lose it without a word,
 * and has nothing to do with the room that local storage has.
 */
export const persistence = [browserLocalPersistence, indexedDBLocalPersistence];
