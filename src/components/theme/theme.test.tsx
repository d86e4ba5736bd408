import { colors } from './index';

test('the accent at an opacity is the accent', () => {
  const parts = [1, 3, 5].map((at) => Number.parseInt(colors.highlight.slice(at, at + 2), 16));
  expect(colors.highlightRGBA).toBe(parts.join(', '));
});
