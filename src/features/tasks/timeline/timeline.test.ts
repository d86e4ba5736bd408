/*
 * Checks the timeline's arithmetic without any view: snapping, dragging, settling after release
 * and stepping by key. Most cases share one shift of 480 minutes that begins on the hour, and one
 * day of free and taken stretches.
 */
import {
  dragHandles,
  findClosestValidTime,
  type Handles,
  makeScale,
  NO_HANDLES,
  settleHandles,
  snap,
  stepHandle,
  type Stretch,
} from './timeline';

const free = (start: number, end: number): Stretch => ({ start, end, type: 'remaining' });
const taken = (start: number, end: number): Stretch => ({ start, end, type: 'blocked' });
const scale = makeScale(0, 480);
/**
 * Sorted and without gaps, as the search by neighbours expects. Two taken stretches lie side by
 * side, and 405 is an edge that is not on a ten-minute mark.
 */
const day = [free(0, 120), taken(120, 180), free(180, 300), taken(300, 400), taken(400, 405), free(405, 480)];

test.each([
  ['on the hour', 0, 540, [0, 4.9, 5, 537, 540], [0, 0, 10, 540, 540]],
  ['from 8:05 to 16:55', 5, 530, [2.5, 2.6, 100, 521, 527.5], [0, 5, 105, 525, 530]],
  ['within one step', 2, 6, [0, 3, 3.1, 6], [0, 0, 6, 6]],
  ['around a single mark', 5, 7, [1, 4, 5.5, 7], [0, 5, 5, 7]],
])('a shift %s snaps to the marks of the clock and to its ends', (_, minute, length, places, snapped) => {
  // From 8:05 the marks lie at 5, 15 and so on up to 525. So 100 becomes 105, and 521 goes to 525
  // because it is below 527.5, the middle between the last mark and the end.
  expect(places.map((place) => snap(makeScale(minute, length), place))).toEqual(snapped);
});

test.each<[string, Partial<Handles>, number[], Handles]>([
  ['the first touch places the start', {}, [61], { start: 60, end: -1, moving: 'start' }],
  ['the second one the end', { start: 60 }, [999], { start: 60, end: 480, moving: 'end' }],
  ['the nearer handle moves', { start: 60, end: 200 }, [120], { start: 120, end: 200, moving: 'start' }],
  ['midway it is the end', { start: 60, end: 200 }, [130], { start: 60, end: 130, moving: 'end' }],
  ['the start hands over', { start: 60, end: 200 }, [70, 200, 260], { start: 200, end: 260, moving: 'end' }],
  ['the end hands over', { start: 60, end: 200 }, [190, 60, -5], { start: 0, end: 60, moving: 'start' }],
])('%s', (_, placed, path, expected) => {
  // Each finger position works on the handles that the previous one left, `moving` included, as in
  // a real drag.
  const dragged = path.reduce((handles, finger) => dragHandles(scale, handles, finger), { ...NO_HANDLES, ...placed });
  expect(dragged).toEqual(expected);
});

test.each([
  ['on the edges of free time they stay', [120, 180], [120, 180]],
  ['a start on taken time joins the stretch of the end', [130, 250], [180, 250]],
  ['an end on taken time joins the stretch of the start', [30, 350], [30, 120]],
  ['both on taken time meet', [130, 350], [120, 120]],
  ['a lone start takes the nearer edge', [170, -1], [180, undefined]],
  ['released as they cross, they leave in order', [250, 200], [200, 250]],
])('released handles: %s', (_, [start = 0, end = 0], expected) => {
  // For the lone start at 170, the edge at 180 is 10 away and the one at 120 is 50 away.
  const settled = settleHandles({ start, end }, day);
  expect([settled.start, settled.end]).toEqual(expected);
});

test('the closest free time is that of the first free neighbour, the later one when both are as near', () => {
  // 150 is 30 from both edges, so the later one wins. 399 gets 300 although 405 is nearer: the
  // free stretch before it is one step away, the one after it two.
  expect([150, 399].map((time) => findClosestValidTime(time, day))).toEqual([180, 300]);
  expect(findClosestValidTime(10, [taken(0, 480)])).toBeUndefined();
});

test.each([
  [-1, -1, 'start', 1, 0],
  [0, -1, 'end', -1, 480],
  [120, 300, 'start', 1, 180],
  [0, 410, 'end', -1, 405],
  [60, 60, 'start', 1, undefined],
] as const)(
  'keys skip taken time and stop at the other handle: %i to %i, %s by %i',
  (start, end, handle, direction, place) => {
    // From 410 backwards the mark at 400 is taken, so the edge at 405 is the next stop. With both
    // handles at 60 the start has nowhere to go, and the result is undefined.
    expect(stepHandle(scale, day, { start, end }, handle, direction)).toBe(place);
  },
);
