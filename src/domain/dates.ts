import dayjs, { type Dayjs } from 'dayjs';
import advancedFormat from 'dayjs/plugin/advancedFormat';
import customParseFormat from 'dayjs/plugin/customParseFormat';
import localizedFormat from 'dayjs/plugin/localizedFormat';
import utc from 'dayjs/plugin/utc';

dayjs.extend(advancedFormat);
dayjs.extend(customParseFormat);
dayjs.extend(localizedFormat);
dayjs.extend(utc);

export { dayjs };
export type { Dayjs };

/** A moment that remembers the UTC offset it was written with: clock rules read the wall clock of that offset. */
export type OffsetTime = {
  /** Milliseconds since the epoch. */
  readonly ms: number;
  /** Minutes east of UTC. */
  readonly offset: number;
};

/** Whatever the app holds a date or a time in. Numbers, `Date`s and texts without an offset read in the device's zone. */
export type DateInput = string | number | Date | Dayjs | OffsetTime;

export const MINUTE_MS = 60_000;
export const HOUR_MS = 3_600_000;
export const DAY_MS = 86_400_000;

const DAY_TEXT = /^(\d{4})-(\d\d)-(\d\d)$/;
const ISO_TIME =
  /^(\d{4})-(\d\d)-(\d\d)(?:[T ](\d\d):(\d\d)(?::(\d\d)(?:\.(\d{1,9}))?)?(?:(Z)|([+-])(\d\d):?(\d\d)?)?)?$/;
const LONG_TIME =
  /^[A-Z][a-z]{2} ([A-Z][a-z]{2}) (\d\d) (\d{4}) (\d\d):(\d\d):(\d\d) GMT(?:([+-])(\d\d):?(\d\d))?(?: \(.*\))?$/;
const WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];
const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

// --- Days: "YYYY-MM-DD" texts, which compare as text. An unreadable day is the empty text all the way through.

/** The calendar date of a value as written; today without one. With a format, the text must match it exactly. */
export function toDay(value?: DateInput | null, format?: string): string {
  if (value == null) return dayOf(parseTime(Date.now()));
  if (typeof value !== 'string') return dayOf(parseTime(value));
  if (format) {
    const date = dayjs(value, format, true);
    return date.isValid() ? date.format('YYYY-MM-DD') : '';
  }
  return isDay(value) ? value : dayOf(parseTime(value));
}

export function isDay(text: string): boolean {
  const match = DAY_TEXT.exec(text);
  return match !== null && dateExists(Number(match[1]), Number(match[2]), Number(match[3]));
}

/** Days since 1970-01-01, for loops that step or count; `NaN` for no day. */
export function dayNumber(day: string): number {
  return isDay(day)
    ? Date.UTC(Number(day.slice(0, 4)), Number(day.slice(5, 7)) - 1, Number(day.slice(8))) / DAY_MS
    : NaN;
}

export function dayFromNumber(number: number): string {
  return Number.isFinite(number) ? new Date(number * DAY_MS).toISOString().slice(0, 10) : '';
}

export function addDays(day: string, days: number): string {
  return dayFromNumber(dayNumber(day) + days);
}

/** Keeps the day of the month, or takes the month's last day when it is shorter. */
export function addMonths(day: string, months: number): string {
  if (!isDay(day)) return '';
  const first = new Date(Date.UTC(Number(day.slice(0, 4)), Number(day.slice(5, 7)) - 1 + months, 1));
  const length = daysInMonth(first.getUTCFullYear(), first.getUTCMonth() + 1);
  return dayFromNumber(first.getTime() / DAY_MS + Math.min(dayOfMonth(day), length) - 1);
}

/** Whole days from one day to another, negative when the second is earlier. */
export function daysBetween(from: string, to: string): number {
  return dayNumber(to) - dayNumber(from);
}

export function dayOfMonth(day: string): number {
  return Number(day.slice(8));
}

export function startOfMonth(day: string): string {
  return addDays(day, 1 - dayOfMonth(day));
}

export function endOfMonth(day: string): string {
  return addDays(addMonths(startOfMonth(day), 1), -1);
}

/** 0 (Sunday) to 6 (Saturday). */
export function weekdayOf(day: string): number {
  return weekdayOfNumber(dayNumber(day));
}

// --- Times: read with the offset they carry.

/** Reads both text forms of a time, and any other date value; null when it is none. */
export function parseTime(value: DateInput | null | undefined): OffsetTime | null {
  if (value == null || value === '') return null;
  if (typeof value === 'string') return parseIsoTime(value) ?? parseLongTime(value);
  if (typeof value === 'number' || value instanceof Date) return localTime(Number(value));
  if ('ms' in value) return value;
  return value.isValid() ? { ms: value.valueOf(), offset: value.utcOffset() } : null;
}

/** 2024-03-05T09:00:00-05:00, with Z for a zero offset. */
export function toTimeText(time: OffsetTime): string {
  const wall = new Date(time.ms + time.offset * MINUTE_MS).toISOString().slice(0, 19);
  return wall + (time.offset === 0 ? 'Z' : offsetText(time.offset, ':'));
}

/** Tue Mar 05 2024 00:00:00 GMT-0500 */
export function toLongTimeText(time: OffsetTime): string {
  const wall = new Date(time.ms + time.offset * MINUTE_MS);
  const [date, clock] = wall.toISOString().split(/[T.]/);
  const month = MONTHS[wall.getUTCMonth()];
  return `${WEEKDAYS[wall.getUTCDay()]} ${month} ${date?.slice(8)} ${date?.slice(0, 4)} ${clock} GMT${offsetText(time.offset, '')}`;
}

/** The time's own wall clock as a date value that any format but an offset can be asked of. */
export function wallClock(time: OffsetTime): Dayjs {
  return dayjs.utc(time.ms + time.offset * MINUTE_MS);
}

/** The calendar date in the time's own offset. */
export function dayOf(time: OffsetTime | null): string {
  return time ? dayFromNumber(wallDayNumber(time)) : '';
}

export function weekdayOfTime(time: OffsetTime): number {
  return weekdayOfNumber(wallDayNumber(time));
}

/** The given wall-clock time on the time's own date, `days` later. */
export function atClock(time: OffsetTime, hours: number, minutes: number, days = 0): OffsetTime {
  const wall = (wallDayNumber(time) + days) * DAY_MS + hours * HOUR_MS + minutes * MINUTE_MS;
  return { ms: wall - time.offset * MINUTE_MS, offset: time.offset };
}

export function startOfMinute(time: OffsetTime): OffsetTime {
  return { ms: Math.floor(time.ms / MINUTE_MS) * MINUTE_MS, offset: time.offset };
}

function wallDayNumber(time: OffsetTime): number {
  return Math.floor((time.ms + time.offset * MINUTE_MS) / DAY_MS);
}

function weekdayOfNumber(number: number): number {
  // 1 January 1970 was a Thursday.
  return (((number + 4) % 7) + 7) % 7;
}

function parseIsoTime(text: string): OffsetTime | null {
  const match = ISO_TIME.exec(text);
  if (!match) return null;
  const [, year, month, day, hours = '0', minutes = '0', seconds = '0', fraction = '', z, sign, offHours, offMinutes] =
    match;
  const offset = z ? 0 : sign ? readOffset(sign, offHours, offMinutes) : null;
  const ms = Math.floor(Number(`0.${fraction || '0'}`) * 1000);
  return buildTime([year, month, day, hours, minutes, seconds].map(Number), ms, offset);
}

function parseLongTime(text: string): OffsetTime | null {
  const match = LONG_TIME.exec(text);
  if (!match) return null;
  const [, month = '', day, year, hours, minutes, seconds, sign, offHours, offMinutes] = match;
  const offset = sign ? readOffset(sign, offHours, offMinutes) : 0;
  return buildTime([year, MONTHS.indexOf(month) + 1, day, hours, minutes, seconds].map(Number), 0, offset);
}

function buildTime(fields: number[], milliseconds: number, offset: number | null): OffsetTime | null {
  const [year = 0, month = 0, day = 0, hours = 0, minutes = 0, seconds = 0] = fields;
  if (!dateExists(year, month, day) || hours > 23 || minutes > 59 || seconds > 59) return null;
  if (offset === null)
    return localTime(new Date(year, month - 1, day, hours, minutes, seconds, milliseconds).getTime());
  const wall = Date.UTC(year, month - 1, day, hours, minutes, seconds, milliseconds);
  return { ms: wall - offset * MINUTE_MS, offset };
}

function localTime(ms: number): OffsetTime | null {
  return Number.isNaN(ms) ? null : { ms, offset: 0 - new Date(ms).getTimezoneOffset() };
}

function readOffset(sign: string, hours = '0', minutes = '0'): number {
  const offset = Number(hours) * 60 + Number(minutes);
  return sign === '-' ? 0 - offset : offset;
}

function offsetText(offset: number, separator: string): string {
  const size = Math.abs(offset);
  const hours = String(Math.floor(size / 60)).padStart(2, '0');
  return `${offset < 0 ? '-' : '+'}${hours}${separator}${String(size % 60).padStart(2, '0')}`;
}

function dateExists(year: number, month: number, day: number): boolean {
  return month >= 1 && month <= 12 && day >= 1 && day <= daysInMonth(year, month);
}

function daysInMonth(year: number, month: number): number {
  if (month === 2) return year % 4 === 0 && (year % 100 !== 0 || year % 400 === 0) ? 29 : 28;
  return month === 4 || month === 6 || month === 9 || month === 11 ? 30 : 31;
}
