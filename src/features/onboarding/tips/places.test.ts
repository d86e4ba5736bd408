import { cardPlace } from './cardPlace';
import { holeAround } from './tipHole';

test.each([
  [{ padding: 10 }, false, { x: 95, y: 45, width: 50, height: 30 }],
  [{ padding: 10, paddingHorizontal: 18, yOffset: 1 }, false, { x: 91, y: 46, width: 58, height: 30 }],
  [{ xOffset: 10 }, true, { x: 90, y: 50, width: 40, height: 20 }],
])('the hole with %o, right to left: %s', (shape, isRTL, hole) => {
  expect(holeAround({ x: 100, y: 50, width: 40, height: 20 }, shape, isRTL)).toEqual(hole);
});

test.each([
  ['between the margins of a phone', 400, { x: 300, y: 100 }, { width: 370, start: 15, top: 180 }],
  ['above a low hole, ending with it', 1400, { x: 1000, y: 700 }, { width: 600, start: 435, bottom: 130 }],
  ['inside a window too narrow to line it up', 700, { x: 300, y: 100 }, { width: 600, start: 85, top: 180 }],
])('the card stands %s', (_, width, place, card) => {
  expect(cardPlace({ ...place, width: 50, height: 50 }, { width, height: 800 })).toEqual(card);
});

test('the card stays inside the dialog of its control', () => {
  const dialog = { x: 400, y: 100, width: 600, height: 500 };
  const hole = { x: 400, y: 450, width: 600, height: 50 };
  expect(cardPlace(hole, { width: 1400, height: 1200 }, dialog)).toEqual({ width: 570, start: 415, bottom: 780 });
});
