import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { ChangeEvent, FirestoreRules } from '../../contracts';
import { openStore } from '../../store';
import { createEngine, type Engine } from '../engine';
import type { CompositeIndex } from '../queries/indexes';

interface Options {
  folder?: string;
  rules?: Partial<FirestoreRules>;
  indexes?: readonly CompositeIndex[];
  patterns?: readonly (readonly string[])[];
}

export const project = 'test';

/** An engine on a folder of its own that allows everything. */
export function openEngine({ rules, indexes = [], patterns = [], ...options }: Options = {}) {
  const folder = options.folder ?? mkdtempSync(join(tmpdir(), 'documents-'));
  const store = openStore(folder);
  const events: ChangeEvent[] = [];
  const engine = createEngine({
    store,
    project,
    indexes,
    rules: { get: () => true, list: () => true, write: () => true, ...rules },
    events: { databasePatterns: [], documentPatterns: patterns, add: (event) => void events.push(event) },
  });
  return { engine, events, folder, close: () => store.close(), remove: () => rmSync(folder, { recursive: true }) };
}

/** A plain value as the protocol writes it. */
export function value(plain: unknown): Record<string, unknown> {
  if (plain === null) return { nullValue: null };
  if (typeof plain === 'boolean') return { booleanValue: plain };
  if (typeof plain === 'string') return { stringValue: plain };
  if (typeof plain === 'number')
    return Number.isInteger(plain) ? { integerValue: String(plain) } : { doubleValue: plain };
  if (Array.isArray(plain)) return { arrayValue: { values: plain.map(value) } };
  return { mapValue: { fields: fields(Object(plain)) } };
}

export const fields = (plain: object) =>
  Object.fromEntries(Object.entries(plain).map(([name, content]) => [name, value(content)]));

export const set = ({ names }: Engine, path: string, plain: object, more: object = {}) => ({
  update: { name: names.full(path), fields: fields(plain) },
  ...more,
});
