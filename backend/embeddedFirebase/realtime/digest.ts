import { hash } from 'node:crypto';
import type { Json } from '../contracts';
import { compareKeys } from './order';
import { isBranch } from './tree';

/** The client's own fingerprint of a value; "" stands for nothing. */
export function digest(value: Json): string {
  if (value === null) return '';
  if (!isBranch(value)) return sha1(`${typeof value}:${typeof value === 'number' ? bytesOf(value) : value}`);
  const children = Object.keys(value).sort(compareKeys);
  return sha1(children.map((key) => `:${key}:${digest(value[key] ?? null)}`).join(''));
}

const sha1 = (text: string) => hash('sha1', text, 'base64');

const double = Buffer.alloc(8);

function bytesOf(value: number): string {
  double.writeDoubleBE(value);
  return double.toString('hex');
}
