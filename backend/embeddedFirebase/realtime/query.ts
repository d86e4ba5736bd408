/*
 * Lets a client's query through unchanged or refuses it as invalid. A table holds one check per
 * condition, and the type guard runs each given condition through it.
 */
import type { DatabaseQuery } from '../contracts';
import { parsePath } from './paths';
import { Refusal } from './refusal';
import { isBranch } from './tree';

/** Checks what a client sent. A query without any condition is none. */
export function readQuery(raw: unknown): DatabaseQuery | undefined {
  if (raw === undefined || raw === null) return undefined;
  if (!isQuery(raw)) throw new Refusal('invalid', 'Invalid query.');
  // Called only for its refusals: a field may be a path such as "boss/name", and each of its keys
  // must be valid.
  if (raw.i !== undefined && !raw.i.startsWith('.')) parsePath(raw.i);
  return Object.keys(raw).length === 0 ? undefined : raw;
}

const isText = (value: unknown) => typeof value === 'string';
const isFlag = (value: unknown) => typeof value === 'boolean';
const isLeaf = (value: unknown) => !isBranch(value);

const checks = new Map<string, (value: unknown) => boolean>([
  ['i', (value) => typeof value === 'string' && /^([^.]|\.(key|value|priority)$)/.test(value)],
  ['sp', isLeaf],
  ['sn', isText],
  ['sin', isFlag],
  ['ep', isLeaf],
  ['en', isText],
  ['ein', isFlag],
  ['l', (value) => Number.isInteger(value) && Number(value) > 0],
  ['vf', (value) => value === 'l' || value === 'r'],
]);

/**
 * A name without a check gives undefined, so unknown conditions are refused as well.
 */
const isQuery = (raw: unknown): raw is DatabaseQuery =>
  isBranch(raw) && Object.entries(raw).every(([name, value]) => checks.get(name)?.(value));
