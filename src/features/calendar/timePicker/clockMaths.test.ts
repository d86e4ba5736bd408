/*
 * Checks the clock face's conversions in both directions a user can enter a time. Touches start as
 * degrees and radius, become face coordinates in `at`, and go through the angle and ring functions
 * to an hour or minute; typed hours are checked against the hour before them.
 */
import { circleSize, getAngle, getClockMinutes, getTouchedHours, toHourOutputFormat } from './clockMaths';

/** A point of the face, by the degrees from the top. */
function at(degrees: number, radius = 86): [number, number] {
  const angle = (degrees * Math.PI) / 180;
  return [circleSize / 2 + radius * Math.sin(angle), circleSize / 2 - radius * Math.cos(angle)];
}

// The rings part at 215 / 2 - 34 = 73.5 from the centre, so radius 74 gives 1 and 73 gives 13. At
// 45 degrees, half-way between two marks, the lower hour wins.
test.each([
  { degrees: 0, radius: 86, am: 0, pm: 12, allDay: 12 },
  { degrees: 350, radius: 50, am: 0, pm: 12, allDay: 0 },
  { degrees: 30, radius: 74, am: 1, pm: 13, allDay: 1 },
  { degrees: 30, radius: 73, am: 1, pm: 13, allDay: 13 },
  { degrees: 45, radius: 86, am: 1, pm: 13, allDay: 1 },
  { degrees: 225, radius: 300, am: 7, pm: 19, allDay: 7 },
  { degrees: 0, radius: 0, am: 0, pm: 12, allDay: 0 },
])('the hour at $degrees degrees, $radius from the centre', ({ degrees, radius, ...hours }) => {
  const point = at(degrees, radius);
  expect({
    am: getTouchedHours(...point, false, 'AM'),
    pm: getTouchedHours(...point, false, 'PM'),
    allDay: getTouchedHours(...point, true, 'AM'),
  }).toEqual(hours);
});

test('every minute can be touched', () => {
  const minutes = Array.from({ length: 60 }, (_, minute) => minute);
  expect(minutes.map((minute) => getClockMinutes(getAngle(...at(minute * 6), circleSize)))).toEqual(minutes);
});

// Hour 12 counts as afternoon, so 3 becomes 15, while 24 wraps to 0 and leaves it 3.
test.each([
  [3, 12, false, 15],
  [3, 11, false, 3],
  [3, 24, false, 3],
  [12, 15, false, 12],
  [3, 15, true, 3],
])('%i typed after hour %i (24-hour clock: %s) is hour %i', (typed, previous, is24Hour, hours) => {
  expect(toHourOutputFormat(typed, previous, is24Hour)).toBe(hours);
});
