/*
 * Holds tables of input and expected result for the helpers that read file names, find MIME types,
 * show sizes and number duplicates.
 */
import { formatBytesReadable, getFileNameAndExt, getMimeType, renameDuplicateFileNames } from './files';
import type { FileRecord } from '../records/file';

// Only a lower-case "mp.jpg" counts as a double extension; otherwise the last part wins, cut at
// "?" or "#".
test.each([
  ['', 'default', 'txt'],
  ['archive', 'archive', 'txt'],
  ['.env', 'default', 'env'],
  ['IMG_1.mp.jpg', 'IMG_1', 'mp.jpg'],
  ['IMG_1.MP.jpg', 'IMG_1', 'jpg'],
  ['C/Site plan.final.PDF', 'Site plan', 'pdf'],
  ['https://host.test/o/plan.jpg?alt=media&token=a', 'plan', 'jpg'],
  ['plan.jpg#page2', 'plan', 'jpg'],
])('%j is named %j and is of the type %j', (path, name, ext) => {
  expect(getFileNameAndExt(path)).toEqual({ name, ext });
});

// "constructor" is inherited by plain objects, so a lookup without the own-key check would find a
// function.
test.each([
  ['mp.jpg', 'image/jpeg'],
  ['Plan.PDF', 'application/pdf'],
  ['constructor', ''],
])('%j holds %j', (ext, type) => expect(getMimeType(ext)).toBe(type));

test.each([
  ['', '0MB'],
  [1_000_000, '0MB'],
  ['1500000', '1.5MB'],
  [2_000_000_000, '2GB'],
])('%j bytes show as %s', (bytes, text) => expect(formatBytesReadable(bytes)).toBe(text));

// The lowest free number wins, not the next one. Beside "plan~2" a new "plan" keeps its name, as 0
// is free; a second "plan~5" becomes plain "plan".
test.each([
  [['plan', 'plan~1', 'plan~3'], ['plan'], ['plan~2']],
  [['plan'], ['plan', 'plan'], ['plan~1', 'plan~2']],
  [['plan~2'], ['plan'], ['plan']],
  [Array.from({ length: 11 }, (_, number) => (number ? `plan~${number}` : 'plan')), ['plan'], ['plan~11']],
  [[], ['plan~5', 'a~b'], ['plan~5', 'a~b']],
  [['plan~5'], ['plan~5'], ['plan']],
  [[], ['plan~1', 'plan'], ['plan~1', 'plan~2']],
])('beside %j the new files %j are named %j', (existing, picked, names) => {
  const records = (list: string[]): FileRecord[] => list.map((name) => ({ id: name, name, ext: 'pdf', url: '' }));
  expect(renameDuplicateFileNames(records(picked), records(existing)).map(({ name }) => name)).toEqual(names);
});
