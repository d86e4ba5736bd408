import type { ActionTypes } from '../actionTypes';

/**
 * The actions that a table describes. A table names each action and the fields that it carries:
 * `{ SELECT_ROLE: { roleId: string }; DESELECT_ROLE: NoFields }`.
 */
export type ActionsOf<Table> = {
  [Name in keyof Table]: {
    type: Name extends keyof typeof ActionTypes ? (typeof ActionTypes)[Name] : Name;
  } & Table[Name];
}[keyof Table];

export type NoFields = Record<never, never>;

/** What `extractError` makes of a failure. */
export interface Failure {
  error: string;
}

/** Delivered records with their keys: pairs, `Object.entries` or a map. */
export type Entries<T> = Iterable<[key: string, record: T]>;
