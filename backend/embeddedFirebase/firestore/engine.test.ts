import { vi } from 'vitest';
import { fields, openEngine, set, value } from './testing/engine';

const refusal = (status: string) => expect.objectContaining({ status });

test('writes depend on what is stored, and fail together', () => {
  const { engine, remove } = openEngine();
  const { names } = engine;
  const created = engine.commit([set(engine, 'c/a', { n: 1, map: { x: 1, y: 2 } })], 'admin').writeResults[0];
  const later = { currentDocument: { updateTime: '2020-01-01T00:00:00Z' } };
  const cases: [status: string, write: object][] = [
    ['NOT_FOUND', set(engine, 'c/none', {}, { currentDocument: { exists: true } })],
    ['ALREADY_EXISTS', set(engine, 'c/a', {}, { currentDocument: { exists: false } })],
    ['FAILED_PRECONDITION', set(engine, 'c/a', {}, later)],
    ['FAILED_PRECONDITION', { verify: names.full('c/a'), ...later }],
    ['INVALID_ARGUMENT', { delete: names.full('c') }],
    ['INVALID_ARGUMENT', { delete: names.full('c/__id__') }],
    ['INVALID_ARGUMENT', { delete: names.full('c/d\0') }],
    ['NOT_FOUND', { delete: 'projects/other/databases/(default)/documents/c/a' }],
    ['INVALID_ARGUMENT', set(engine, 'c/a', { text: 'x'.repeat(1024 * 1024) })],
  ];
  for (const [status, write] of cases) {
    expect(() => engine.commit([set(engine, 'c/a', { n: 2 }), write], 'admin')).toThrow(refusal(status));
  }
  const many = Array.from({ length: 501 }, () => set(engine, 'c/a', { n: 2 }));
  expect(() => engine.commit(many, 'admin')).toThrow(refusal('INVALID_ARGUMENT'));
  expect(engine.documents.get('c/a')?.fields.n).toEqual({ integerValue: '1' });

  const masked = {
    updateMask: { fieldPaths: ['map.x', 'map.z'] },
    currentDocument: { updateTime: created?.updateTime },
  };
  engine.commit([set(engine, 'c/a', { map: { x: 5, y: 6 } }, masked)], 'admin');
  expect(engine.documents.get('c/a')?.fields).toEqual({
    n: { integerValue: '1' },
    map: { mapValue: { fields: { x: { integerValue: '5' }, y: { integerValue: '2' } } } },
  });
  remove();
});

test('only those who may read a document learn from a failed write that it exists', () => {
  const { engine, remove } = openEngine({ rules: { get: (path) => path === 'c/open' } });
  engine.commit([set(engine, 'c/open', {}), set(engine, 'c/hidden', {})], 'admin');
  const create = (path: string) => () =>
    engine.commit([set(engine, path, {}, { currentDocument: { exists: false } })], null);
  expect(create('c/open')).toThrow(refusal('ALREADY_EXISTS'));
  expect(create('c/hidden')).toThrow(refusal('PERMISSION_DENIED'));
  expect(() => engine.commit([{ verify: engine.names.full('c/hidden') }], null)).toThrow(refusal('PERMISSION_DENIED'));
  remove();
});

test('a write that changes nothing keeps the version and raises no event', async () => {
  const pattern = ['c', '{id}', 'd', '{id2}'];
  const { engine, events, remove } = openEngine({ patterns: [pattern] });
  const write = (plain: object) => engine.commit([set(engine, 'c/1/d/2', plain)], 'admin').writeResults[0]?.updateTime;
  const first = write({ a: 1, b: [2] });
  expect(write({ b: [2], a: 1 })).toBe(first);
  expect(write({ a: 1.0, b: [2.5] })).not.toBe(first);
  engine.commit([{ delete: engine.names.full('c/1/d/none') }, set(engine, 'c/1', {})], 'admin');
  await engine.flushed();
  expect(events).toMatchObject([
    { pattern, path: 'c/1/d/2', before: null, after: { fields: fields({ a: 1, b: [2] }) } },
    { before: { fields: { b: value([2]) } }, after: {} },
  ]);
  remove();
});

test('documents and rising versions outlast a restart', async () => {
  const { engine, folder, close } = openEngine();
  expect(engine.documents.version).toBeGreaterThan(Date.now() * 1000 - 10_000_000);
  const soon = Date.now() + 60_000;
  const clock = vi.spyOn(Date, 'now').mockReturnValue(soon);
  engine.commit([set(engine, 'c/a', { n: 1 }), set(engine, 'c/a/deep/b', { n: 2 }), set(engine, 'x/y', {})], 'admin');
  const last = engine.commit([{ delete: engine.names.full('x/y') }], 'admin').commitTime;
  await engine.flushed();
  close();
  clock.mockRestore();

  const { engine: again, remove } = openEngine({ folder });
  expect([...again.documents.collections()].sort()).toEqual(['c', 'c/a/deep']);
  expect(again.documents.get('c/a/deep/b')).toMatchObject({ path: 'c/a/deep/b', fields: { n: { integerValue: '2' } } });
  expect(again.documents.get('x/y')).toBeNull();
  expect(again.commit([set(again, 'x/y', {})], 'admin').commitTime > last).toBe(true);
  remove();
});

test('who follows thousands of queries is cut off instead of holding up a commit, and others hear of it', () => {
  const { engine, remove } = openEngine();
  const follow = (account: string, text: string) => {
    const filter = { fieldFilter: { field: { fieldPath: 'text' }, op: 'EQUAL', value: value(text) } };
    const query = engine.query(engine.names.database, { from: [{ collectionId: 'c' }], where: filter });
    const [heard, cutOff] = [vi.fn(), vi.fn(() => stop())];
    const stop = engine.live.watchQuery(query, heard, { account, cutOff });
    return { heard, cutOff };
  };
  const many = Array.from({ length: 4000 }, (_, i) => follow('mallory', `${i}`));
  const ann = follow('ann', 'new');
  const documents = Array.from({ length: 400 }, (_, i) => set(engine, `c/${i}`, { text: 'new' }));
  engine.commit(documents, 'admin');
  expect(many.filter(({ cutOff }) => cutOff.mock.calls.length > 0).length).toBeGreaterThan(1000);
  expect(ann.cutOff).not.toHaveBeenCalled();
  expect(ann.heard).toHaveBeenCalledTimes(400);
  remove();
});

test('nobody is cut off because other programs have the processor', () => {
  const { engine, remove } = openEngine();
  const pause = new Int32Array(new SharedArrayBuffer(4));
  const cutOff = vi.fn();
  const heard = vi.fn(() => void Atomics.wait(pause, 0, 0, 60));
  for (const path of ['c/1', 'c/2', 'c/3']) engine.live.watchDocument(path, heard, { account: 'ann', cutOff });
  engine.commit(
    ['c/1', 'c/2', 'c/3'].map((path) => set(engine, path, {})),
    'admin',
  );
  expect(cutOff).not.toHaveBeenCalled();
  expect(heard).toHaveBeenCalledTimes(3);
  remove();
});
