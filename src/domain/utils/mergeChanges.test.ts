import { changedFields, mergeField, mergeLists } from './mergeChanges';
import type { Instruction } from '../records/instruction';

test('only what an editor changed counts as changed', () => {
  const opened = { name: 'Roof', client: 'c', tasks: ['t'], address: 'Road 1', activeTask: { id: 't', endTime: null } };
  const edited = { name: 'Roof', client: '', tasks: [], address: 'Road 1', activeTask: { id: 't' }, notes: [] };
  expect(changedFields<object>(opened, edited)).toStrictEqual({ client: '', tasks: [] });
});

const a: Instruction = { id: 'a', text: 'Paint' };
const b: Instruction = { id: 'b', text: 'Clean' };
const marked = { ...a, isMarked: true, replies: 2 };

test.each<[what: string, stored: Instruction[], edited: Instruction[], merged: Instruction[]]>([
  ['marks and replies', [marked, b], [{ ...a, text: 'Paint it' }, b], [{ ...marked, text: 'Paint it' }, b]],
  ['a new order', [marked, b], [b, a], [b, marked]],
  ["somebody else's new note", [a, b, { id: 'c', text: 'New' }], [a], [a, { id: 'c', text: 'New' }]],
  ["somebody else's deletion", [b], [a, b], [b]],
  ['a text written into a deleted note', [b], [{ ...a, text: 'Paint it' }, b], [{ ...a, text: 'Paint it' }, b]],
  [
    'a second try',
    [a, b, { id: 'c', text: 'New' }],
    [a, b, { id: 'c', text: 'New' }],
    [a, b, { id: 'c', text: 'New' }],
  ],
])('saving notes keeps %s', (_what, stored, edited, merged) => {
  expect(mergeLists(stored, [a, b], edited, 'id')).toEqual(merged);
});

test('two people who add pictures to one note keep the pictures of both', () => {
  const picture = (id: string) => ({ id, uri: id, width: 1, height: 1, type: 'image' as const });
  const shown = (...ids: string[]): Instruction => ({ ...a, media: ids.map(picture) });
  const merged = mergeLists([shown('old', 'hers')], [shown('old')], [shown('old', 'his')], 'id');
  expect(merged).toEqual([shown('old', 'his', 'hers')]);
});

test.each([
  ['in different places', 'Key at Bob\nDog', 'Key\nDog', 'Key\nDog\nGate', 'Key at Bob\nDog\nGate'],
  ['one line', 'Key at Bob', 'Key', 'Key at Zoe', 'Key at Bob\nKey at Zoe'],
  ['at the end', 'Key\nDog', 'Key', 'Key\nGate', 'Key\nDog\nGate'],
  ['where there was nothing', 'Dog', '', 'Gate', 'Dog\nGate'],
  ['in the same way', 'Key\nDog\nGate', 'Key', 'Key\nDog', 'Key\nDog\nGate'],
  ['by taking it away', 'Key', 'Key', '', ''],
  [
    'with a line that both lists have',
    'Attic:\n4 windows',
    '',
    'Ground floor:\n4 windows',
    'Attic:\n4 windows\nGround floor:\n4 windows',
  ],
  ['alike in neighbouring lines', 'Attic: ?\nDone', 'Attic: ?\nCellar: ?', 'Done\nCellar: ?', 'Done\nDone'],
  [
    'around each other',
    'Alarm: 7\nGate: 2\nKey\nParking: street',
    'Alarm: 1\nGate: 2\nKey\nParking: yard',
    'Alarm: 1\nGate: 9\nKey\nParking: yard',
    'Alarm: 7\nGate: 9\nKey\nParking: street',
  ],
  [
    'under a heading and in the next one',
    'Attic\nCellar, left',
    'Attic\nCellar',
    'Attic\n4 windows\nCellar',
    'Attic\n4 windows\nCellar, left',
  ],
  [
    'under two headings, of which one was renamed',
    'Attic\n4 windows\nCellar',
    'Attic\nCellar',
    'Attic\nCellar, left\n4 windows',
    'Attic\n4 windows\nCellar, left\n4 windows',
  ],
  [
    'again after a lost answer',
    'Key at Bob\nGate\nBell\nDog',
    'Key\nCat',
    'Key\nGate\nBell',
    'Key at Bob\nGate\nBell\nDog',
  ],
])('a text that two people change %s keeps the lines of both', (_, stored, opened, edited, merged) => {
  expect(mergeField('text', stored, opened, edited)).toBe(merged);
});

test.each<[what: string, ...choices: (string[] | null)[]]>([
  ['opened to everybody', ['zoe'], ['zoe'], null, null],
  ['to which one more is added while somebody opens it to everybody', null, ['zoe'], ['zoe', 'eve'], null],
  ['of which each takes one of two away', ['zoe'], ['zoe', 'eve'], ['eve'], ['eve']],
  ['that two people begin', ['zoe'], null, ['eve'], ['eve', 'zoe']],
])('none stands for everybody in a choice %s', (_, stored, opened, edited, merged) => {
  expect(mergeField('idsOrAll', stored, opened, edited)).toEqual(merged);
});
