/** Reads the parts of a request whose shape nobody has checked yet. */
import { isRecord } from '../http';
import { invalid } from './errors';

export type Message = Record<string, unknown>;

export function asRecord(value: unknown, name: string): Message {
  if (!isRecord(value)) throw invalid(`${name} must be an object.`);
  return value;
}

export function asText(value: unknown, name: string): string {
  if (typeof value !== 'string') throw invalid(`${name} must be a text.`);
  return value;
}

/** A list; left out, it is empty. */
export function asList(value: unknown, name: string): readonly unknown[] {
  if (value === undefined || value === null) return [];
  if (!Array.isArray(value)) throw invalid(`${name} must be a list.`);
  return value;
}

/** A count of zero or more, plain or wrapped as {value}; undefined when left out. */
export function asCount(value: unknown, name: string): number | undefined {
  if (value === undefined || value === null) return undefined;
  const count = Number(isRecord(value) ? (value.value ?? 0) : value);
  if (!Number.isInteger(count) || count < 0) throw invalid(`${name} must not be negative.`);
  return count;
}
