import { isMailAddress } from '@/domain/platform/links';
import { isKey, refusal } from './callers';

// Readers for the body of an HTTP call. Each returns its type or refuses the call, naming what was wrong.

export type Fields = Readonly<Record<string, unknown>>;

export const invalid = (name: string) => refusal(`invalid-${name}`, 'invalid-argument');

/** No fields for what is no object. */
export const fieldsOf = (value: unknown): Fields => (typeof value === 'object' && value !== null ? { ...value } : {});

/** "" when it is missing. */
export function readText(value: unknown, name: string, longest: number): string {
  const text = value ?? '';
  if (typeof text !== 'string' || text.length > longest) throw invalid(name);
  return text;
}

export function readKey(value: unknown, name: string): string {
  if (typeof value !== 'string' || !isKey(value)) throw invalid(name);
  return value;
}

/** Empty when it is missing. */
export function readList(value: unknown, name: string, longest: number): readonly unknown[] {
  const list = value ?? [];
  if (!Array.isArray(list) || list.length > longest) throw invalid(name);
  return list;
}

export function readChoice<Choice extends string>(value: unknown, name: string, choices: readonly Choice[]): Choice {
  const choice = choices.find((one) => one === value);
  if (choice === undefined) throw invalid(name);
  return choice;
}

/** Exactly one e-mail address. */
export function readAddress(value: unknown, name: string): string {
  const address = readText(value, name, 254).trim();
  if (!isMailAddress(address)) throw invalid(name);
  return address;
}
