import { assignBreaks, getPaidBreakDuration, type WorkDaySegment } from '../pay/breakShares';
import { HOUR_MS, MINUTE_MS, parseTime, toTimeText } from '../dates/dates';
import { findOvertimeDuration } from '../pay/overtime';
import { applyShiftPremiums } from '../pay/premiums';
import { plainLaborRate } from '../pay/laborRates';
import type { Company, OvertimeSettings, ShiftPremium } from '../records/company';
import { findWorkDayOverlap, type WorkDayWindow } from './segments';

const at = (clock: string, day = '05') => `2024-03-${day}T${clock}:00-05:00`;

function makeSegment(start: string, end: string, fields: Partial<WorkDaySegment> = {}): WorkDaySegment {
  const length = Date.parse(end) - Date.parse(start);
  return {
    employeeID: 'ana',
    queryDate: start.slice(0, 10),
    startTime: start,
    endTime: end,
    duration: length,
    ...fields,
  };
}

function describeSegment({ startTime, lunchTime, duration }: WorkDaySegment) {
  const start = parseTime(startTime);
  return `${start && toTimeText(start).slice(11, 16)} ${duration / MINUTE_MS} min, break ${lunchTime}`;
}

test.each<[string, WorkDayWindow[], string, string[]]>([
  [
    'equal shares',
    [{ startTime: '12:00', endTime: '16:00' }],
    '45',
    ['08:00 217.5 min, break 22.5', '12:00 217.5 min, break 22.5'],
  ],
  [
    'a short piece takes its own length',
    [
      { startTime: '08:00', endTime: '08:10' },
      { startTime: '12:00', endTime: '16:00' },
    ],
    '60',
    ['08:00 0 min, break 10', '08:10 205 min, break 25', '12:00 215 min, break 25'],
  ],
])('break minutes without times: %s', (_, windows, lunchTime, pieces) => {
  const { combined } = findWorkDayOverlap(makeSegment(at('08:00'), at('16:00'), { lunchTime }), windows);
  expect(combined.map(describeSegment)).toEqual(pieces);
});

test('a timed break falls where it was taken, and a cut one keeps each position on its side', () => {
  const position = { latitude: 1, longitude: 2 };
  const breaks = [{ startTime: at('11:50'), endTime: at('12:10'), startPosition: position, endPosition: position }];
  const { overlaps, remaining } = findWorkDayOverlap(makeSegment(at('08:00'), at('16:00'), { breaks }), [
    { startTime: '12:00', endTime: '16:00' },
  ]);
  expect([...remaining, ...overlaps].map(describeSegment)).toEqual([
    '08:00 230 min, break 10',
    '12:00 230 min, break 10',
  ]);
  expect(remaining[0]?.breaks?.[0]).toMatchObject({ endTime: at('12:00'), startPosition: position });
  expect(remaining[0]?.breaks?.[0]).not.toHaveProperty('endPosition');
  expect(overlaps[0]?.breaks?.[0]).not.toHaveProperty('startPosition');
});

test('a minute in two breaks counts once', () => {
  const breaks = [
    { startTime: at('12:15'), endTime: at('12:45') },
    { startTime: at('12:00'), endTime: at('12:30') },
    { startTime: at('12:20'), endTime: at('12:25') },
  ];
  const { combined } = findWorkDayOverlap(makeSegment(at('08:00'), at('16:00'), { breaks }), [
    { startTime: '10:00', endTime: '16:00' },
  ]);
  expect(combined.map(describeSegment)).toEqual(['08:00 120 min, break 0', '10:00 315 min, break 45']);
});

test('of hundreds of breaks that overlap, no piece holds more than the time that they take', () => {
  const later = (minute: number, hours: number) =>
    new Date(Date.parse(at('08:00')) + minute * MINUTE_MS + hours * HOUR_MS);
  const breaks = Array.from({ length: 200 }, (_, i) => ({
    startTime: later(i, 0).toISOString(),
    endTime: later(i, 4).toISOString(),
  }));
  const runs = breaks.map((_, i) => ({
    startDate: later(2 * i, 0).toISOString(),
    endDate: later(2 * i + 1, 0).toISOString(),
  }));
  const { combined } = findWorkDayOverlap(makeSegment(at('08:00'), at('16:00'), { breaks }), runs);
  expect(combined.reduce((sum, { duration }) => sum + duration, 0)).toBe(41 * MINUTE_MS);
  expect(Math.max(...combined.map((piece) => piece.breaks?.length ?? 0))).toBe(1);
});

test('a break without an end is not counted', () => {
  const [start, end] = [parseTime(at('08:00')), parseTime(at('16:00'))];
  expect(start && end && assignBreaks(start, end, [{ startTime: at('12:00') }])).toEqual({
    duration: 8 * HOUR_MS,
    lunchTime: '0',
    breaks: null,
  });
});

test('the paid minutes of a work day are one budget for all its segments', () => {
  const settings = { enabled: true, allPaid: false, durationMins: '30' };
  expect(getPaidBreakDuration({ lunchTime: '20' }, settings, 0)).toBe(20 * MINUTE_MS);
  expect(getPaidBreakDuration({ lunchTime: '20' }, settings, 20 * MINUTE_MS)).toBe(10 * MINUTE_MS);
  expect(getPaidBreakDuration({ lunchTime: '20' }, { ...settings, durationMins: '' }, 0)).toBe(0);
  expect(getPaidBreakDuration({ lunchTime: '20' }, { ...settings, enabled: false }, 0)).toBe(0);
});

function makeCompany(overtime: Partial<OvertimeSettings>, shiftPremiums?: ShiftPremium[]): Company {
  const overtimeSettings: OvertimeSettings = {
    enabled: true,
    type: 'daily',
    cutOffHours: 8,
    percentIncrease: 1.5,
    ...overtime,
  };
  return {
    pin: 'p',
    owner: 'o',
    name: 'n',
    payPeriod: 'monthly',
    cutOffs: ['LAST_DAY'],
    overtimeSettings,
    shiftPremiums,
  };
}

test('paid breaks count toward the daily cut-off, also of later segments', () => {
  const company = makeCompany({});
  const whole = makeSegment(at('08:00'), at('16:00'));
  expect(findOvertimeDuration(whole, company, 30 * MINUTE_MS, new Map())).toBe(30 * MINUTE_MS);
  const periods = new Map();
  const halves = [makeSegment(at('08:00'), at('12:00')), makeSegment(at('12:00'), at('16:00'))];
  expect(halves.map((half) => findOvertimeDuration(half, company, 15 * MINUTE_MS, periods))).toEqual([
    0,
    30 * MINUTE_MS,
  ]);
});

test('all time on an overtime weekday is overtime, of a night shift the part on that day', () => {
  // Friday 20:00 to Saturday 04:00
  const shift = makeSegment(at('20:00', '08'), at('04:00', '09'));
  const overtime = (applyShiftStartDay: boolean, segment = shift) =>
    findOvertimeDuration(segment, makeCompany({ days: [0, 6], applyShiftStartDay }), 0, new Map()) / HOUR_MS;
  expect([overtime(false), overtime(true)]).toEqual([4, 0]);
  const untimed = { employeeID: 'ana', queryDate: '2024-03-09', duration: 5 * HOUR_MS };
  expect(overtime(false, untimed)).toBe(5);
});

test('where premiums overlap, the higher rate takes the time', () => {
  const company = makeCompany({}, [
    { startTime: '12:00:00', endTime: '16:00:00', wageIncrease: '0.50' },
    { startTime: '14:00:00', endTime: '18:00:00', percentIncrease: 20 },
  ]);
  const rates = (wage: string) =>
    applyShiftPremiums(company, plainLaborRate(wage), makeSegment(at('08:00'), at('16:00'))).map(
      ({ laborRate, duration }) => [Number(laborRate?.modifiedRate ?? wage).toFixed(2), duration / HOUR_MS],
    );
  expect(rates('9.00')).toEqual([
    ['9.00', 4],
    ['9.50', 2],
    ['10.80', 2],
  ]);
  expect(rates('0')).toEqual([]);
});
