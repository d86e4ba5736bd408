import { Features } from '@/domain/constants';
import { getDayMarks, getDiscs } from './dayMarks';

const record = {
  user: { ann: ['w'] },
  job: { roof: ['w'] },
  schedule: { user: { zoe: ['s'], ann: [] }, job: { shed: ['s'] } },
  timeOff: { joe: ['r'] },
};
const on = { [Features.TIMESHEETS]: true, [Features.SCHEDULING]: true };

test.each([
  [{}, on, ['worked', 'scheduled', 'timeOff']],
  [{}, {}, ['timeOff']],
  [{ userId: 'ann' }, on, ['worked']],
  [{ userId: 'zoe' }, on, ['scheduled']],
  [{ userId: 'joe' }, on, ['timeOff']],
  [{ jobId: 'shed' }, on, ['scheduled', 'timeOff']],
  [{ jobId: 'roof' }, on, ['worked', 'timeOff']],
])('the day of %o with %o is marked %o', (whose, features, expected) => {
  const marks = Object.entries(getDayMarks(record, whose, features));
  expect(marks.filter(([, isSet]) => isSet).map(([name]) => name)).toEqual(expected);
});

test.each([
  [{}, ''],
  [{ selected: true }, 'darkGrey 32'],
  [{ scheduled: true }, 'highlight 32, white 24'],
  [{ timeOff: true, worked: true }, 'timeOffColor 39, highlight 31, highlight 23'],
  [{ holiday: true, worked: true, selected: true }, 'timeOffColor 46, highlight 38, darkGrey 30'],
])('%o stacks "%s"', (marks, stack) => {
  const none = { worked: false, scheduled: false, timeOff: false, holiday: false, selected: false };
  const discs = getDiscs({ ...none, ...marks }, 32);
  expect(discs.map(({ color, size }) => `${color} ${size}`).join(', ')).toBe(stack);
});
