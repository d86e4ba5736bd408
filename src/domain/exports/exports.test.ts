/*
 * Pins the finished text of columns, rows, notes and section remarks, so a change of wording,
 * order or rounding fails here. The tests of keyed rows build the headers first and pass them on,
 * since the row builders pick their cells by the headers' keys. The fixtures at module level are
 * shared between tests, which spread them into new objects instead of changing them.
 */
import { DEFAULT_CUSTOM_EXPORT_SETTINGS } from './exportSettings';
import type { Company } from '../records/company';
import type { Employee } from '../records/people';
import type { WorkDayTask } from '../records/task';
import type { BreakdownEntry, WorkDayPieceTotals } from '../records/totals';
import { getNotes, getTaskName } from './cells';
import { buildReportSections } from './sections';
import {
  buildEmployeeSummaryHeaders,
  buildJobTotalsHeaders,
  buildRateBreakdownHeaders,
  buildWorkDayTotalsHeaders,
} from './headers';
import {
  getDateTotalsValues,
  getEmployeeTotalsFooterValues,
  getEmployeeTotalsValues,
  getRatesBreakdownValues,
} from './rows';

/**
 * Durations are in milliseconds, so 7.5 * HOUR is 27,000,000 and prints as 7.50 or 7:30.
 */
const HOUR = 3_600_000;
/**
 * Has no overtime, location or time format settings, so the columns that depend on those company
 * switches drop out whatever the layout says.
 */
const plainCompany: Company = { pin: 'boss', owner: 'boss', name: 'Roofs', locale: 'us' };
const company: Company = {
  ...plainCompany,
  timeFormatOption: 'DETAIL',
  locationEnabled: true,
  overtimeSettings: { enabled: true, type: 'weekly', cutOffHours: 40, percentIncrease: 1.5 },
};
/**
 * A deep copy: the loop below writes into the nested `include`, and a shallow spread would switch
 * those columns on in the shared defaults too.
 */
const everything = structuredClone(DEFAULT_CUSTOM_EXPORT_SETTINGS);
for (const column of Object.keys(everything.detailedBreakdown.include)) {
  Object.assign(everything.detailedBreakdown.include, { [column]: true });
}
const titles = (headers: { title: string }[]) => headers.map(({ title }) => title).join(', ');

test('columns follow the layout, the company and the file format', () => {
  expect(titles(buildEmployeeSummaryHeaders(DEFAULT_CUSTOM_EXPORT_SETTINGS, company))).toBe(
    'Name, Wage, Reg Hrs, OT Hrs, Stat Hrs, PTO Hrs, Total Hrs, PTO Pay, Total Pay',
  );
  // The default layout includes regular and overtime hours here, yet without overtime in the
  // company both go.
  expect(titles(buildJobTotalsHeaders(DEFAULT_CUSTOM_EXPORT_SETTINGS, plainCompany))).toBe(
    'Job, Stat Hrs, Total Hrs, Total Cost',
  );
  const printed =
    'Date, Name, ID, Rate, Billable Rate, Job, Task, Reg Hrs, OT Hrs, Stat Hrs, Total Hrs, Stat Pay, Total Pay, Billable Cost';
  expect(titles(buildWorkDayTotalsHeaders(everything, company, 'pdf'))).toBe(printed);
  expect(titles(buildWorkDayTotalsHeaders(everything, company, 'csv'))).toBe(
    `${printed}, Start Time, Break, End Time, Start Location, End Location, Notes`,
  );
  expect(titles(buildWorkDayTotalsHeaders(everything, plainCompany, 'csv'))).toMatch(/Billable Cost, Notes$/);
});

const ann: Employee = { id: 'ann', name: 'Ann', wage: '1234.5' };
/**
 * The cost is 7.5 hours at 1234.5, which is 9258.75.
 */
const totals = { duration: 7.5 * HOUR, regularDuration: 7.5 * HOUR, cost: 9258.75 };

test('an employee row shows hours in the chosen form and money in the currency of the country', () => {
  const headers = buildEmployeeSummaryHeaders(DEFAULT_CUSTOM_EXPORT_SETTINGS, plainCompany);
  expect(getEmployeeTotalsValues(ann, totals, 'us', headers, 'pdf', 'hours')).toEqual([
    'Ann',
    '$1,234.50',
    '0.00',
    '0.00',
    '7.50',
    '$0.00',
    '$9,258.75',
  ]);
  // The country changes the currency sign, while digit grouping stays the same. Cells arrive
  // quoted, so a bare join makes the CSV line.
  const german = getEmployeeTotalsValues(ann, totals, 'DE', headers, 'csv', 'hoursMinutes');
  expect(german.join()).toBe('"Ann","€1,234.50","0:00","0:00","7:30","€0.00","€9,258.75"');
  // An empty wage counts as none, and Total Pay then shows the prompt too, even though the totals
  // hold a cost.
  const unpaid = getEmployeeTotalsValues({ ...ann, wage: '' }, totals, 'us', headers, 'pdf', 'hours');
  expect([unpaid[1], unpaid.at(-1)]).toEqual(['Set Wage', 'Set Wage']);
  expect(getEmployeeTotalsFooterValues(totals, 'us', headers, 'pdf', 'hours').slice(0, 3)).toEqual([' ', ' ', '0.00']);
});

const task: WorkDayTask = {
  id: 't1',
  title: 'Install kitchen cabinets',
  description: '',
  color: '',
  billable: true,
  billableRate: '45',
  modifiesBaseWage: false,
  baseWageModifierValue: '',
  baseWageModifierType: 'percent',
};
/**
 * Its labour rate of 20 must win over the wage of 1234.5, and its nulls show how a blank rate and
 * an open end time print.
 */
const piece: WorkDayPieceTotals = {
  ...totals,
  workDayData: {
    taskId: null,
    billableRate: null,
    laborRate: '20',
    startTime: '2024-03-05T09:05:00-05:00',
    endTime: null,
    lunchTime: '30',
    breaks: null,
  },
};
const workDay = {
  id: '0123456789abcdef',
  employeeID: 'ann',
  date: '2024-03-05',
  queryDate: '2024-03-05',
  duration: 0,
  startLocation: '1 "Old" Road',
  notes: '+1 (555) 0100',
};

test('a CSV row quotes each cell once, and no typed text runs as a formula', () => {
  const headers = buildWorkDayTotalsHeaders(everything, company, 'csv');
  const employee = { ...ann, name: '=HYPERLINK("x")' };
  const row = getDateTotalsValues(piece, '2024-03-05', employee, workDay, null, task, 'us', headers, 'csv', 'hours');
  // The name and the phone number begin with `=` and `+` and gain an apostrophe, while the
  // placeholder `--` keeps its form despite its leading dash.
  expect(row.join()).toBe(
    [
      `"03/05/2024","'=HYPERLINK(""x"")","01234567","$20.00"," ","--","Install kitchen cabinets"`,
      '"7.50","0.00","0.00","7.50","$0.00","$9,258.75","$0.00"',
      `"9:05 am","30 min","--","1 ""Old"" Road"," ","'+1 (555) 0100"`,
    ].join(),
  );
});

test('half a cent is rounded up in every section', () => {
  // Comes to 10.075, a value that binary floating point cannot hold exactly, so both sections must
  // still arrive at 10.08.
  const cost = 0.5 * 20.15;
  const headers = buildEmployeeSummaryHeaders(DEFAULT_CUSTOM_EXPORT_SETTINGS, plainCompany);
  const laborRate = { baseRate: '20.15', modifications: [], modifiedRate: '20.15' };
  // Sums in another order leave other dust.
  const regular = { '20.15': { duration: HOUR / 2, cost: cost - 1e-13, taskId: null, laborRate, employees: [] } };
  expect(getEmployeeTotalsValues(ann, { cost }, 'us', headers, 'pdf', 'hours').at(-1)).toBe('$10.08');
  expect(getRatesBreakdownValues({ regular }, ann, {}, 'us', 'pdf', 'hours')[0]?.at(-1)).toBe('$10.08');
});

test('notes become one cell of bulleted lines, and long tasks are cut on paper', () => {
  const notes = [
    { id: '1', text: '- Fix the "big" roof' },
    { id: '2', text: '', media: [] },
    { id: '3', text: 'Sweep' },
  ];
  expect(getNotes(notes)).toBe('"• Fix the ""big"" roof\n• Sweep"');
  // No notes at all give an empty string, which a row later fills as a blank; an empty list gives
  // a quoted empty cell.
  expect([getNotes(undefined), getNotes([])]).toEqual(['', '""']);
  // `Install kitchen` is exactly 15 characters, the limit before the dots.
  expect([getTaskName(task, 'pdf'), getTaskName(undefined, 'pdf')]).toEqual(['Install kitchen...', '--']);
});

test('rates are listed by kind, without unpaid leave', () => {
  const entry = (hours: number, cost: number, taskId: string | null = null): BreakdownEntry => ({
    duration: hours * HOUR,
    cost,
    taskId,
    laborRate: { baseRate: '20', modifications: [], modifiedRate: '20' },
    employees: ['ann'],
  });
  // The keys are the rates that get printed: the entry under 25 shows $25.00 although its
  // `laborRate` says 20.
  const breakdown = {
    regular: { '20': entry(8, 160), '25': entry(1, 25, 't1') },
    timeOffUnpaid: { '0': entry(8, 0) },
    overtime: { '30': entry(2, 60) },
  };
  const rows = getRatesBreakdownValues(breakdown, null, { t1: task }, 'us', 'pdf', 'hoursMinutes');
  expect(rows).toEqual([
    ['', 'Regular', '--', '$20.00', '8:00', '$160.00'],
    ['', 'Regular', 'Install kitchen cabinets', '$25.00', '1:00', '$25.00'],
    ['', 'Overtime', '--', '$30.00', '2:00', '$60.00'],
  ]);
  expect(buildRateBreakdownHeaders()).toHaveLength(6);
});

test.each([
  ['its own pay', { statCost: 80, statOffCost: 80 }, 'Total Pay includes $80.00 of holiday stat pay.'],
  [
    'that of the work done on it',
    { statCost: 230, statOffCost: 80, statWorkedCost: 150 },
    'Total Pay includes $80.00 of holiday stat pay and $150.00 for work on holidays.',
  ],
])('the note on a holiday names %s', (_, sums, note) => {
  // Empty records suffice, because the note is made when the section is built and the rows are
  // never read.
  const none = { people: [], workDays: new Map(), jobs: {}, tasks: {}, policies: {}, holidays: {} };
  const records = { ...none, company, totals: { ...totals, ...sums } };
  expect(buildReportSections(records, DEFAULT_CUSTOM_EXPORT_SETTINGS, 'pdf')[0]?.note).toBe(note);
});
