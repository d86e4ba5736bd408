import { getInitialListFilter } from './companySwitches';

const workDay = { id: 'w1', employeeID: 'ann', date: '2024-03-05', queryDate: '2024-03-05', duration: 0 };

test.each([
  [{ timesheets: true, scheduling: true }, undefined, 'schedule'],
  [{ timesheets: true, scheduling: true }, { workDay }, 'timesheet'],
  [{ timesheets: false, scheduling: true }, { workDay }, 'schedule'],
  [{}, undefined, 'timesheet'],
])('with %j and %j a day opens on its %s', (features, shown, filter) => {
  expect(getInitialListFilter(features, shown)).toBe(filter);
});
