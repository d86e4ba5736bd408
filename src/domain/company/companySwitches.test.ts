import { getInitialListFilter } from './companySwitches';

const workDay = 'w1';

test.each([
  [{ timesheets: true, scheduling: true }, undefined, 'schedule'],
  [{ timesheets: true, scheduling: true }, { workDay }, 'timesheet'],
  [{ timesheets: false, scheduling: true }, { workDay }, 'schedule'],
  [{}, undefined, 'timesheet'],
])('with %j and %j a day opens on its %s', (features, shown, filter) => {
  expect(getInitialListFilter(features, shown)).toBe(filter);
});
