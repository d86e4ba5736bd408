import { edgeOpacities } from './scrollEdges';

test.each([
  ['content that fits shows no fade', { offset: 0, totalSize: 80 }, { near: 0, far: 0 }],
  ['at the start only the far end fades', { offset: 0 }, { near: 0, far: 1 }],
  ['a little way in the near end fades a little', { offset: 5 }, { near: 0.5, far: 1 }],
  ['close to the end the far fade is still whole', { offset: 190 }, { near: 1, far: 1 }],
  ['at the end only the near end fades', { offset: 200 }, { near: 1, far: 0 }],
])('%s', (_name, extent, expected) => {
  expect(edgeOpacities({ totalSize: 300, layoutSize: 100, ...extent })).toEqual(expected);
});

test('a row that runs right to left starts at its right end in the browser', () => {
  const row = { totalSize: 300, layoutSize: 100 };
  expect(edgeOpacities({ ...row, offset: 0 }, true)).toEqual({ near: 1, far: 0 });
  expect(edgeOpacities({ ...row, offset: -200 }, true)).toEqual({ near: 0, far: 1 });
});
