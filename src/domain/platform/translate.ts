/** The look-up of the texts a rule needs, in the user's language. */
export type Translate<Key extends string> = (key: Key, values?: Record<string, string | number | undefined>) => string;
