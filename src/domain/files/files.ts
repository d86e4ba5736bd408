import { mimeTypes } from './mimeTypes';
import type { FileRecord } from '../records/file';

/** Reads a path, an address or the plain name of a file: "Site plan.final.PDF" is "Site plan" and "pdf". */
export function getFileNameAndExt(path: string): { name: string; ext: string } {
  if (!path) return { name: 'default', ext: 'txt' };
  const [name, ...rest] = path.slice(path.lastIndexOf('/') + 1).split('.');
  const last = rest.join('.') === 'mp.jpg' ? 'mp.jpg' : rest.at(-1);
  return { name: name || 'default', ext: last?.replace(/[?#].*/s, '').toLowerCase() || 'txt' };
}

/** By the extension or the whole name; empty when it is unknown. */
export function getMimeType(extOrName: string): string {
  const ext = extOrName.slice(extOrName.lastIndexOf('.') + 1).toLowerCase();
  return Object.hasOwn(mimeTypes, ext) ? (mimeTypes[ext] ?? '') : '';
}

export function isValidFileName(name: string): boolean {
  return name !== '' && !/[.:]/.test(name);
}

const UNITS = ['MB', 'GB', 'TB', 'PB'];

/** Less than a megabyte is not worth a number. */
export function formatBytesReadable(bytes: number | string): string {
  let value = Number(bytes);
  let divisions = 0;
  for (; value / 1000 > 1; divisions++) value /= 1000;
  const unit = UNITS[divisions - 2];
  return unit ? `${Math.round(value * 10) / 10}${unit}` : '0MB';
}

export function calcSizeOfFiles(files: readonly Pick<FileRecord, 'size'>[]): number {
  return files.reduce((sum, { size }) => sum + (Number(size) || 0), 0);
}

/** A stored number less or more. Members write these, and beyond both ends the rules would refuse every later change. */
export const addToCount = (stored: number, change: number): number =>
  Math.min(Number.MAX_SAFE_INTEGER, Math.max(0, stored + change));

/** Numbers new files whose name an existing or another new one has: "plan", "plan~1", "plan~2". */
export function renameDuplicateFileNames(files: readonly FileRecord[], existing: readonly FileRecord[]): FileRecord[] {
  const taken = new Map<string, Set<number>>();
  const numbersOf = (base: string) => {
    const numbers = taken.get(base) ?? new Set();
    taken.set(base, numbers);
    return numbers;
  };
  for (const { name } of existing) {
    const { base, number } = splitNumber(name);
    numbersOf(base).add(number);
  }
  return files.map((file) => {
    const { base, number } = splitNumber(file.name);
    const numbers = numbersOf(base);
    const isTaken = numbers.has(number);
    let free = 0;
    while (numbers.has(free)) free++;
    numbers.add(free);
    if (free > 0) return { ...file, name: `${base}~${free}` };
    if (isTaken) return { ...file, name: base };
    numbers.add(number);
    return file;
  });
}

/** Where the files of a folder are stored. */
export function buildFilesDir(pin: string, folderId: string): string {
  return `CompanyFiles/${pin}/${folderId}`;
}

function splitNumber(name: string): { base: string; number: number } {
  const [, base = name, digits = ''] = /^(.*)~(\d*)$/s.exec(name) ?? [];
  return { base, number: Number(digits) };
}
