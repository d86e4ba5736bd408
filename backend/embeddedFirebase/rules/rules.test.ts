import type { Json, StoredDocument } from '../contracts';
import { claimsOf } from '../testing/claims';
import { databaseRules } from './database';
import { firestoreRules } from './firestore';
import { storageRules } from './storage';

const ann = claimsOf('ann');

describe('the database language', () => {
  const stored = (path: readonly string[]): Json =>
    path.reduce<Json>((value, name) => (typeof value === 'object' ? (value?.[name] ?? null) : null), {
      room: { name: 'Blue', guest: 'ann', size: 2 },
    });
  const rules = (content: unknown) => databaseRules(JSON.stringify({ rules: content }, null, 2));

  test.each<[expression: string, allowed: boolean]>([
    ["root.child('room/guest').val() === auth.uid && data.child('size').val() * 2 + 1 > 4", true],
    ["data.child('name').val().toLowerCase().beginsWith('blu') ? auth.token.missing === null : false", true],
    ["data.child('name').val().matches(/^[A-Z][a-z]+$/) && data.hasChildren(['name', 'size'])", true],
    ["data.parent().child('room').exists() && !data.hasChild('door')", true],
    ["root.child('room/' + '' + '/name').exists()", false],
    ["data.child('door').val().length > 3 || true", false],
    ['auth.uid', false],
    ["data.val() !== root.child('room').val()", false],
    ["query.orderByChild === 'size' && query.startAt === 1", true],
  ])('%s', (expression, allowed) => {
    const { read } = rules({ room: { '.read': expression } });
    expect(read(['room'], ann, { i: 'size', sp: 1 }, stored)).toBe(allowed);
  });

  test('grants downwards, validates what is written and the records around it', () => {
    const { write, indexes } = rules({
      $list: {
        '.write': "newData.parent().child('open').val() === true",
        '.indexOn': ['size', 'name'],
        $item: { '.validate': "newData.hasChildren(['name'])", size: { '.validate': 'newData.isNumber()' } },
        fixed: { '.validate': 'false' },
      },
      open: { '.write': 'auth != null' },
    });
    const allows = (changes: Record<string, Json>) =>
      write(
        Object.entries(changes).map(([path, value]) => [path.split('/'), value]),
        ann,
        stored,
        0,
      );
    const item = { name: 'A', size: 1 };
    expect(allows({ 'list/a': item })).toBe(false);
    expect(allows({ 'list/a': item, open: true })).toBe(true);
    expect(allows({ list: { a: item, b: { size: 1 } }, open: true })).toBe(false);
    expect(allows({ 'list/a': { name: 'A', size: 'big' }, open: true })).toBe(false);
    expect(allows({ 'list/a/size': 1, open: true })).toBe(false);
    expect(allows({ 'list/a/size': 1, 'list/a/name': 'A', open: true })).toBe(true);
    expect(allows({ 'list/fixed': item, open: true })).toBe(false);
    expect(allows({ 'list/fixed': null, open: true })).toBe(true);
    expect(indexes(['list'])).toEqual(['size', 'name']);
  });
});

describe('the language of documents', () => {
  const texts = (...names: string[]) => ({ arrayValue: { values: names.map((stringValue) => ({ stringValue })) } });
  const document = (path: string): StoredDocument | null =>
    path.startsWith('Rooms/') && path !== 'Rooms/gone'
      ? {
          path,
          fields: {
            size: { integerValue: '5' },
            height: { doubleValue: 2.5 },
            guests: texts('ann', 'bob'),
            at: { timestampValue: '2026-03-01T08:00:00.123456Z' },
          },
          created: 1,
          updated: 2,
        }
      : null;
  const rules = (body: string) =>
    firestoreRules(`service cloud.firestore { match /databases/{database}/documents {\n${body}\n} }`);
  const room = '/databases/$(database)/documents/Rooms';

  test.each<[condition: string, allowed: boolean]>([
    ['resource.data.size / 2 == 2 && resource.data.height * 2 == 5', true],
    ['resource.data.size is int && !(resource.data.height is int) && resource.data.guests is list', true],
    [
      "resource.data.guests.removeAll(['bob']) == [request.auth.uid] && resource.data.guests.hasAny(['x', 'bob'])",
      true,
    ],
    ["resource.data.missing == 1 || request.auth.uid == 'ann'", true],
    ["resource.data.missing == 1 && request.auth.uid == 'ann'", false],
    ['resource.data.at < request.time && resource.data.at.toMillis() == 1772352000123', true],
    [`exists(${room}/a) && !exists(${room}/gone) && get(${room}/a).data['size'] == 5`, true],
    [`get(${room}/gone).data == null`, false],
    [`exists(${room}/$('a/b/c'))`, false],
    [`${'true && '.repeat(499)}true`, true],
    [`${'true && '.repeat(500)}true`, false],
    [
      `${'abcdefghij'
        .split('')
        .map((name) => `exists(${room}/${name})`)
        .join(' && ')}`,
      true,
    ],
    [
      `${'abcdefghijk'
        .split('')
        .map((name) => `exists(${room}/${name})`)
        .join(' && ')}`,
      false,
    ],
  ])('%s', (condition, allowed) => {
    const { get } = rules(`match /Rooms/{id} { allow get: if ${condition}; }`);
    expect(get('Rooms/a', document('Rooms/a'), ann, document)).toBe(allowed);
  });

  test.each<[condition: string, filter: [field: string, op: string, value: object] | undefined, allowed: boolean]>([
    ["resource.data.owner == 'ann'", ['owner', 'EQUAL', { stringValue: 'ann' }], true],
    ["resource.data.owner == 'ann'", ['owner', 'EQUAL', { stringValue: 'bob' }], false],
    ["resource.data.owner != 'bob'", undefined, false],
    ["'ann' in resource.data.guests", ['guests', 'ARRAY_CONTAINS', { stringValue: 'ann' }], true],
    ["!('ann' in resource.data.guests)", ['guests', 'ARRAY_CONTAINS', { stringValue: 'bob' }], false],
    ["resource.data.unread['1a'] == true", ['unread.`1a`', 'EQUAL', { booleanValue: true }], true],
    ['resource.data.unread.size() == 1', ['unread.`1a`', 'EQUAL', { booleanValue: true }], false],
    ["id != 'secret'", undefined, false],
    ['resource != null', undefined, true],
    ["resource.data.owner == 'ann' || request.auth != null", undefined, true],
  ])('a query for %s with %j', (condition, filter, allowed) => {
    const { list } = rules(`match /Rooms/{id} { allow list: if ${condition}; }`);
    const [fieldPath, op, value] = filter ?? [];
    const where = filter && { fieldFilter: { field: { fieldPath }, op, value } };
    expect(list('', { from: [{ collectionId: 'Rooms' }], where }, ann, document)).toBe(allowed);
  });

  test('a batch is judged by what it leaves behind', () => {
    const { write } = rules(`match /{path=**} {
      function next() { let name = 'a'; return getAfter(${room}/$(name)).data; }
      allow create: if next().open == true;
      allow delete: if path == 'Rooms/a';
    }`);
    const after = (path: string, open: boolean) => ({
      path,
      before: null,
      after: { path, fields: { open: { booleanValue: open } }, created: 1, updated: 1 },
    });
    const none = () => null;
    expect(write([after('Doors/b', false), after('Rooms/a', true)], ann, none)).toBe(true);
    expect(write([after('Doors/b', true), after('Rooms/a', false)], ann, none)).toBe(false);
    expect(write([{ path: 'Rooms/a', before: null, after: null }], ann, none)).toBe(true);
    expect(write([{ path: 'Rooms/b', before: null, after: null }], ann, none)).toBe(false);
  });
});

describe('a file with a mistake stops the start', () => {
  const firestore = (body: string) => () => firestoreRules(`service cloud.firestore {\nmatch /a/{b} {\n${body}\n} }`);
  const database = (rule: string) => () =>
    databaseRules(`{ "rules": {\n "a": {\n ".read": ${JSON.stringify(rule)} } } }`);
  const long = Array.from({ length: 5000 }, () => 'true').join(' && ');

  test.each<[read: () => unknown, message: string]>([
    [database('auth != null && atuh.uid === 1'), 'database.rules.json:3 (.read): unknown name "atuh"'],
    [database('newData.exists()'), 'unknown name "newData"'],
    [database('$uid === auth.uid'), 'unknown name "$uid"'],
    [database('auth.udi === 1'), 'unknown name "udi"'],
    [database('data.constructor()'), 'unknown method "constructor"'],
    [database('data.child()'), '"child" takes 1 values, not 0'],
    [database('data.val().matches(/^(a+)+$/)'), 'could take long'],
    [database('data.val().matches(/a+b/)'), 'could take long'],
    [database("auth.uid in ['a']"), 'unknown operator "in"'],
    [database('(true'), 'expected ")" before the end'],
    [database(long), 'too long'],
    [database('('.repeat(5000)), 'too long'],
    [() => databaseRules('{ "rules": { ".raed": true } }'), 'unknown rule ".raed"'],
    [() => databaseRules('{ "rules": '), 'database.rules.json: '],
    [firestore('allow read: if tru;'), 'firestore.rules:3: unknown name "tru"'],
    [firestore('allow reda;'), 'firestore.rules:3: unknown method "reda"'],
    [firestore('allow read: if exist(/a/b);'), 'unknown function "exist"'],
    [firestore('allow read: if b.matches(resource.data.a);'), '"matches" takes one pattern'],
    [firestore('allow read: if b === 1;'), 'unknown operator "==="'],
    [firestore('function f() { return g(); }\nfunction g() { return f(); }'), '"f" calls itself'],
    [firestore('allow read: if b;;'), 'expected "match", "allow" or "function" before ";"'],
    [() => storageRules('service cloud.firestore {}'), 'storage.rules:1: expected "firebase"'],
  ])('%# %s', (read, message) => {
    expect(read).toThrow(message);
  });
});
