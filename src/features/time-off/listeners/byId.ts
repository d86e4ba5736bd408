import type { QuerySnapshot } from 'firebase/firestore';

/** The documents of a delivery with their names, in its order. */
export const byId = <Model>({ docs }: QuerySnapshot<Model>): [string, Model][] =>
  docs.map((found) => [found.id, found.data()]);
