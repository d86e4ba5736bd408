export type Maybe<T> = T | null | undefined;

export type ValueOf<T> = T[keyof T];
