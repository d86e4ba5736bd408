import { sheetClosing, sheetOpenFlag, sheetSnapPoints } from './sheetRules';

test.each([
  ['rises, rests and slides away', [-1, -0.6, 0, -0.5, -0.89, -0.95, -1], [0, 1, 1, 1, 1, 0, 0]],
  ['moves between its stops', [-1, 0, 1, 0.5, 0], [0, 1, 1, 1, 1]],
  ['is pulled down a little and let go', [-1, 0, -0.8, 0], [0, 1, 1, 1]],
  ['opens again on its way down', [-1, 0, -0.95, -0.8], [0, 1, 0, 1]],
])('a sheet that %s', (_name, way, expected) => {
  let flag = 0;
  const flags = way.map((index, step) => (flag = sheetOpenFlag(flag, index, way[step - 1] ?? null)));
  expect(flags).toEqual(expected);
});

test('a sheet snaps to two stops below the status bar or fills the screen', () => {
  expect(sheetSnapPoints(false, 800, 40)).toEqual(['100%']);
  const [lower, upper] = sheetSnapPoints(true, 800, 40).map(Number.parseFloat);
  expect(lower).toBeCloseTo(71.43);
  expect(upper).toBe(95);
});

const onRequestClose = () => {};

test.each([
  [
    { enablePanDownToClose: true, tapToDismiss: true, onRequestClose },
    { byDrag: true, byTap: true },
  ],
  [
    { enablePanDownToClose: true, tapToDismiss: false, onRequestClose },
    { byDrag: true, byTap: false },
  ],
  [
    { enablePanDownToClose: false, tapToDismiss: true, onRequestClose },
    { byDrag: false, byTap: false },
  ],
  [
    { enablePanDownToClose: true, tapToDismiss: true },
    { byDrag: false, byTap: false },
  ],
])('touches close the sheet %o', (sheet, expected) => {
  expect(sheetClosing(sheet)).toEqual(expected);
});
