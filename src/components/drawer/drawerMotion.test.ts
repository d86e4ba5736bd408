import { closesDrawer, drawerDimming, drawerOffset } from './drawerMotion';

const drawerWidth = 270;

test.each([
  ['a short, slow swipe leaves the drawer open', { drag: 89, speed: 900 }, false],
  ['more than a third of the drawer closes it', { drag: 91, speed: 0 }, true],
  ['a pull inwards leaves it open', { drag: -91, speed: 0 }, false],
  ['a fling closes it, however short', { drag: 5, speed: 1001 }, true],
  ['a fling back wins over the way before', { drag: 200, speed: -1001 }, false],
])('%s, in both directions', (_, { drag, speed }, closes) => {
  expect(closesDrawer({ drag, speed, drawerWidth, isRTL: false })).toBe(closes);
  expect(closesDrawer({ drag: -drag, speed: -speed, drawerWidth, isRTL: true })).toBe(closes);
});

test.each([
  { place: 'closed', open: 0, drag: 0, offset: 390, dark: 0 },
  { place: 'open', open: 1, drag: 0, offset: 0, dark: 0.2 },
  { place: 'dragged half out', open: 1, drag: 135, offset: 135, dark: 0.1 },
  { place: 'dragged beyond its open place', open: 1, drag: -40, offset: 0, dark: 0.2 },
  { place: 'dragged out of the window', open: 0.5, drag: 300, offset: 390, dark: 0 },
])('$place, in both directions', ({ open, drag, offset, dark }) => {
  const place = { open, windowWidth: 390 };
  expect(drawerOffset({ ...place, drag, isRTL: false })).toBeCloseTo(offset);
  expect(drawerOffset({ ...place, drag: -drag, isRTL: true })).toBeCloseTo(-offset);
  expect(drawerDimming(-offset, drawerWidth)).toBeCloseTo(dark);
});
