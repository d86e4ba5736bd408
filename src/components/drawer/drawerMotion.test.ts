import { drawerDimming, drawerOffset, releaseDrawer } from './drawerMotion';

const drawerWidth = 270;

test.each([
  ['a short, slow swipe changes nothing', { drag: 89, speed: 900 }, 'stay'],
  ['more than a third of the drawer closes it', { drag: 91, speed: 0 }, 'close'],
  ['pulled back in while it closes', { drag: -91, speed: 0 }, 'open'],
  ['a fling closes it however short', { drag: 5, speed: 1001 }, 'close'],
  ['a fling back wins over the way before', { drag: 200, speed: -1001 }, 'open'],
] as const)('%s, in both directions', (_, { drag, speed }, result) => {
  expect(releaseDrawer({ drag, speed, drawerWidth, isRTL: false })).toBe(result);
  expect(releaseDrawer({ drag: -drag, speed: -speed, drawerWidth, isRTL: true })).toBe(result);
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
