/*
 * Checks the sorting, searching and counting of companies and the rating of their inactivity
 * against a fixed time, so the results don't depend on when the tests run.
 */
import { DAY_MS, HOUR_MS } from '@/domain/dates/dates';
import type { CompanyAnalytic } from '@/store/actions/analytics';
import { listUsage, rateInactivity } from './usage';

/**
 * Noon local time, so that shifts of an hour stay within the same calendar day.
 */
const now = new Date(2024, 2, 20, 12).getTime();
const ago = (days: number, hours = 0) => new Date(now - days * DAY_MS - hours * HOUR_MS).toISOString();
const companies: CompanyAnalytic[] = [
  { name: 'Legacy' },
  // The wizard writes times in the long form.
  { name: 'apex', initDate: new Date(ago(2, -1)).toString(), lastActive: ago(7), usage: 12 },
  { name: 'Zenith', initDate: ago(2), lastActive: ago(6, 23), usage: 0 },
  { name: 'Acme', initDate: ago(30), lastActive: ago(0), usage: 9 },
  { initDate: ago(0), lastActive: ago(0) },
].map((fields, index) => ({ pin: `${index}`, owner: `${index}`, ...fields }));

// Zenith and apex were created on the same day, an hour apart, so their names decide. Only last
// activity under 7 whole days counts as active: Zenith at 6 days and 23 hours does, apex at
// exactly 7 days does not.
test.each([
  ['new', '', ['Zenith', 'apex', 'Acme', 'Legacy'], 2],
  ['active', '', ['Acme', 'Zenith', 'apex', 'Legacy'], 2],
  ['usage', '', ['apex', 'Acme', 'Zenith', 'Legacy'], 2],
  ['new', 'A', ['apex', 'Acme'], 1],
] as const)('companies in the order "%s" that begin with "%s"', (order, search, names, active) => {
  const { lists, activeCount } = listUsage(companies, search, now);
  expect(lists[order].map(({ name }) => name)).toEqual(names);
  expect(activeCount).toBe(active);
});

// Threshold 0 falls back to 7, whose half is 3.5: 3 days give none, 4 and 7 give some, 8 give
// long.
test.each([
  [0, [3, 4, 7, 8]],
  [10, [5, 6, 10, 11]],
])('with a threshold of %i the colour changes after half of it and after all', (threshold, days) => {
  expect(days.map((count) => rateInactivity(ago(count, 1), threshold, now))).toEqual(['none', 'some', 'some', 'long']);
});
