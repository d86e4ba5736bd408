import { getSvg } from './getSvg';
import { SvgIds } from './ids';

const illustrations: readonly string[] = [SvgIds.appLogo, SvgIds.emptyChats, SvgIds.emptyJobs];
const nothing = getSvg('no such icon');

test('every icon has a drawing of its own, except file types of a kind', () => {
  const drawings = new Set(
    Object.values(SvgIds)
      .filter((id) => !illustrations.includes(id))
      .map(getSvg),
  );
  expect(drawings.has(nothing)).toBe(false);
  expect(drawings.size).toBe(152);
  expect(getSvg('tiff')).toBe(getSvg('webp'));
  expect(getSvg('png')).not.toBe(getSvg('gif'));
});
