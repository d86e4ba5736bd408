import type en from './tables/en.json';

type English = typeof en;
type Keys<Group> = {
  [Key in keyof Group & string]: Group[Key] extends string ? Key : `${Key}.${keyof Group[Key] & string}`;
}[keyof Group & string];

export type Namespace = keyof English;
/** A text's name without its namespace. */
export type ShortKey<N extends Namespace> = Keys<English[N]>;
/** A text's full name, such as "common:save". */
export type TextKey = { [N in Namespace]: `${N}:${ShortKey<N>}` }[Namespace];

export type PlaceholderValues = Record<string, string | number | undefined>;
/** Looks a text up and fills its placeholders. */
export type Lookup = (key: TextKey, values?: PlaceholderValues) => string;
/** The same for a view bound to a namespace, whose keys may stand without it. */
export type BoundLookup<N extends Namespace> = (key: TextKey | ShortKey<N>, values?: PlaceholderValues) => string;
