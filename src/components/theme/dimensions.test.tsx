import { type AndroidRoot, calculateDimensions } from './dimensions';

const portraitRoot: AndroidRoot = { layout: { width: 400, height: 780 }, statusBarHeight: 24 };
const landscapeRoot: AndroidRoot = { layout: { width: 820, height: 376 }, statusBarHeight: 24 };
const size = (width: number, height: number) => ({ width, height });

test.each([
  ['exactly the limit is not wide', size(900, 700), {}, undefined, [900, 700, false, 'LANDSCAPE']],
  ['no drawer in a narrow window', size(900, 700), { withDrawer: true }, undefined, [900, 700, false, 'LANDSCAPE']],
  ['beside the drawer', size(1000, 800), { withDrawer: true }, undefined, [720, 800, true, 'PORTRAIT']],
  ['Android upright', size(400, 800), {}, portraitRoot, [400, 780, false, 'PORTRAIT']],
  ['Android turned since the start', size(800, 400), {}, portraitRoot, [800, 376, false, 'LANDSCAPE']],
  ['Android started on its side', size(800, 400), {}, landscapeRoot, [800, 376, false, 'LANDSCAPE']],
  ['then upright', size(400, 820), {}, landscapeRoot, [400, 796, false, 'PORTRAIT']],
] as const)('%s', (_name, window, options, root, [width, height, webLayout, orientation]) => {
  expect(calculateDimensions(window, options, root)).toEqual({ width, height, webLayout, orientation });
});
