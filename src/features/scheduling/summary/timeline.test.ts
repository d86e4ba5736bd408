import { getColumnWidth, getInitialHour, placeBlocks } from './timeline';

// Blocks as "start-end" in hours, their places as "offset+width" in a column of 120.
test.each([
  ['11-12 9-10', '0+120 0+120'],
  ['9-12 12-15', '0+60 60+60'],
  ['8-17 9-12 10-11', '0+40 40+40 80+40'],
  ['8-17 9-10 14-15 18-19', '0+60 60+60 60+60 0+120'],
])('%s lie at %s', (spans, places) => {
  const blocks = spans.split(' ').map((span) => {
    const [start = 0, end = 0] = span.split('-').map(Number);
    return { start, end };
  });
  expect(placeBlocks(blocks, 120).map(({ offset, width }) => `${offset}+${width}`)).toEqual(places.split(' '));
});

test.each([
  [390, 5, 85],
  [390, 1, 170],
  [1000, 3, 180],
])('in a width of %i, %i people have columns of %i', (width, people, column) => {
  expect(getColumnWidth(width, people)).toBe(column);
});

test.each([
  [[], undefined, undefined],
  [[], 10, 10],
  [[0, 7], undefined, 0],
  [[6, 8, 13], 10, 8],
  [[8, 13], 7, 8],
  [[8, 13], 14, 8],
])('with starts at %j and the hour %s it opens at %s', (timeline, now, hour) => {
  expect(getInitialHour(timeline, now)).toBe(hour);
});
