/**
 * Times have two forms here: microseconds since the epoch for the versions of documents, and on the wire a text with
 * exactly six decimals in UTC, so that texts sort as the times do.
 */
import { invalid } from '../errors';

const pattern = /^(\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d)(?:\.(\d{1,9}))?(Z|[+-]\d\d:\d\d)$/;

export function timeText(microseconds: number): string {
  const decimals = String(microseconds % 1_000_000).padStart(6, '0');
  return `${new Date(Math.floor(microseconds / 1000)).toISOString().slice(0, 19)}.${decimals}Z`;
}

export function parseTime(input: unknown): string {
  const match = typeof input === 'string' ? pattern.exec(input) : null;
  const milliseconds = match ? Date.parse(`${match[1]}${match[3]}`) : Number.NaN;
  if (!match || Number.isNaN(milliseconds)) throw invalid(`"${String(input)}" is not a time.`);
  const seconds = match[3] === 'Z' ? match[1] : new Date(milliseconds).toISOString().slice(0, 19);
  return `${seconds}.${(match[2] ?? '').slice(0, 6).padEnd(6, '0')}Z`;
}

export function microseconds(text: string): number {
  return Date.parse(`${text.slice(0, 19)}Z`) * 1000 + Number(text.slice(20, 26));
}
