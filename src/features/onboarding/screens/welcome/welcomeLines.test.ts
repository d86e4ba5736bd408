import { welcomeLines } from './welcomeLines';

test.each([
  [null, ['Simplify', 'Track', 'Save', 'Improve']],
  [
    ['scheduling', 'gps'],
    ['Simplify', 'Track', 'Manage', 'Pinpoint'],
  ],
  [
    ['time-off', 'gps', 'photo-clock-in', 'scheduling'],
    ['Approve', 'Pinpoint', 'Ensure', 'Manage'],
  ],
])('the interests %j take the last of four lines', (interests, firstWords) => {
  expect(welcomeLines(interests).map((line) => line.split(' ')[0])).toEqual(firstWords);
});
