import dayjs, { type Dayjs } from 'dayjs';
import advancedFormat from 'dayjs/plugin/advancedFormat';
import customParseFormat from 'dayjs/plugin/customParseFormat';
import localizedFormat from 'dayjs/plugin/localizedFormat';
import utc from 'dayjs/plugin/utc';

import { MOMENT_DATE_FORMAT } from '../constants';

dayjs.extend(advancedFormat);
dayjs.extend(customParseFormat);
dayjs.extend(localizedFormat);
dayjs.extend(utc);

export { dayjs };
export type { Dayjs };

/** A moment that remembers the UTC offset it was written with: clock rules read the wall clock of that offset. */
export interface OffsetTime {
  /** Milliseconds since the epoch. */
  readonly ms: number;
  /** Minutes east of UTC. */
  readonly offset: number;
}

/** Whatever holds a date or a time. Numbers, `Date`s and texts without an offset are read in the device's zone. */
export type DateInput = string | number | Date | Dayjs | OffsetTime;

export const MINUTE_MS = 60_000;
export const HOUR_MS = 3_600_000;
export const DAY_MS = 86_400_000;

const ISO_TIME = /^(\d{4}-\d\d-\d\d)(?:[T ](\d\d):(\d\d)(?::(\d\d(?:\.\d+)?))?)?(?:(Z)|([+-]\d\d)(?::?(\d\d))?)?$/;
const LONG_TIME =
  /^[A-Z][a-z]{2} ([A-Z][a-z]{2}) (\d\d) (\d{4}) (\d\d):(\d\d):(\d\d) GMT(?:([+-]\d\d):?(\d\d))?(?: \(.*\))?$/;
const WEEKDAYS = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'];
const MONTHS = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];
const TWO_DIGITS = Array.from({ length: 60 }, (_, number) => String(number).padStart(2, '0'));

// Days are "YYYY-MM-DD" texts and compare as text. What cannot be read is the empty text, through every step.

/** The calendar date of a value as written; today without one. With a format the text must match it exactly. */
export function toDay(value?: DateInput | null, format?: string): string {
  if (typeof value !== 'string') return dayOf(parseTime(value ?? Date.now()));
  if (!format) return isDay(value) ? value : dayOf(parseTime(value));
  const date = dayjs(value, format, true);
  return date.isValid() ? date.format(MOMENT_DATE_FORMAT) : '';
}

function isDay(text: string): boolean {
  return !Number.isNaN(dayNumber(text));
}

/** Days since 1970-01-01, for loops that step or count; `NaN` for what is no day. */
export function dayNumber(day: string): number {
  return day.length === 10 ? readDayNumber(day) : NaN;
}

/** The texts of the days met so far: writing one anew takes ten times as long. */
const dayTexts = new Map<number, string>();

export function dayFromNumber(number: number): string {
  let day = dayTexts.get(number);
  if (day === undefined) {
    day = Number.isNaN(number) ? '' : new Date(number * DAY_MS).toISOString().slice(0, 10);
    dayTexts.set(number, day);
  }
  return day;
}

/** The text of a day, which need not exist. */
export function dayText(year: number, month: number, date: number): string {
  return `${year}-${TWO_DIGITS[month]}-${TWO_DIGITS[date]}`;
}

export function addDays(day: string, days: number): string {
  return dayFromNumber(dayNumber(day) + days);
}

/** Keeps the day of the month, or takes the month's last day when the month is shorter. */
export function addMonths(day: string, months: number): string {
  if (!isDay(day)) return '';
  const first = new Date(Date.UTC(yearOf(day), Number(day.slice(5, 7)) - 1 + months, 1));
  const length = daysInMonth(first.getUTCFullYear(), first.getUTCMonth() + 1);
  return dayFromNumber(first.getTime() / DAY_MS + Math.min(dayOfMonth(day), length) - 1);
}

/** Whole days from one day to another, negative when the second is earlier. */
export function daysBetween(from: string, to: string): number {
  return dayNumber(to) - dayNumber(from);
}

export function yearOf(day: string): number {
  return Number(day.slice(0, 4));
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

export function weekdayOfNumber(number: number): number {
  // 1 January 1970 was a Thursday.
  return (((number + 4) % 7) + 7) % 7;
}

// Times keep the offset that they were written with.

/** Reads both text forms of a time and every other date value; null for what is none. */
export function parseTime(value: DateInput | null | undefined): OffsetTime | null {
  if (value == null || value === '') return null;
  if (typeof value === 'string') return parseStoredTime(value) ?? parseIsoTime(value) ?? parseLongTime(value);
  if (typeof value === 'number' || value instanceof Date) return deviceTime(Number(value));
  if ('ms' in value) return value;
  return value.isValid() ? { ms: value.valueOf(), offset: value.utcOffset() } : null;
}

/** Milliseconds to compare times by. One that is missing or unreadable is 0, and so comes first. */
export const instantOf = (value: DateInput | null | undefined): number => parseTime(value)?.ms ?? 0;

export const latest = (one: DateInput, other: DateInput | null | undefined): DateInput =>
  other && instantOf(other) > instantOf(one) ? other : one;

/** 2024-03-05T09:00:00-05:00, with Z for a zero offset. */
export function toTimeText(time: OffsetTime): string {
  return `${dayOf(time)}T${clockText(time)}${time.offset === 0 ? 'Z' : offsetText(time, ':')}`;
}

/** Tue Mar 05 2024 00:00:00 GMT-0500 */
export function toLongTimeText(time: OffsetTime): string {
  const [year, month, date] = dayOf(time).split('-');
  const names = `${WEEKDAYS[weekdayOfTime(time)]} ${MONTHS[Number(month) - 1]}`;
  return `${names} ${date} ${year} ${clockText(time)} GMT${offsetText(time, '')}`;
}

/** The time's own wall clock as a date value, of which any format without an offset can be asked. */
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

/** The weekday on which something ends: at midnight it is still the day before. */
export const weekdayOfEnd = (end: OffsetTime): number => weekdayOfTime({ ...end, ms: end.ms - 1 });

/** The given wall-clock time on the time's own date, or `days` after it. */
export function atClock(time: OffsetTime, hours: number, minutes: number, days = 0): OffsetTime {
  const wall = (wallDayNumber(time) + days) * DAY_MS + hours * HOUR_MS + minutes * MINUTE_MS;
  return { ms: wall - time.offset * MINUTE_MS, offset: time.offset };
}

export function startOfMinute(time: OffsetTime): OffsetTime {
  const ms = Math.floor(time.ms / MINUTE_MS) * MINUTE_MS;
  return ms === time.ms ? time : { ms, offset: time.offset };
}

function wallDayNumber(time: OffsetTime): number {
  return Math.floor((time.ms + time.offset * MINUTE_MS) / DAY_MS);
}

/** The form in which the app stores times, read by position: totals read tens of thousands of them. */
function parseStoredTime(text: string): OffsetTime | null {
  if (text.length !== 25 || text[10] !== 'T' || text[13] !== ':' || text[16] !== ':' || text[22] !== ':') return null;
  if (text[19] !== '-' && text[19] !== '+') return null;
  const size = readDigits(text, 20) * 60 + readDigits(text, 23);
  const offset = text[19] === '-' ? 0 - size : size;
  return buildTime(readDayNumber(text), readDigits(text, 11), readDigits(text, 14), readDigits(text, 17), offset);
}

function parseIsoTime(text: string): OffsetTime | null {
  const match = ISO_TIME.exec(text);
  if (!match) return null;
  const [, day = '', hours = '0', minutes = '0', seconds = '0', z, offsetHours, offsetMinutes] = match;
  const offset = z ? 0 : offsetHours ? readOffset(offsetHours, offsetMinutes) : null;
  return buildTime(dayNumber(day), Number(hours), Number(minutes), Number(seconds), offset);
}

function parseLongTime(text: string): OffsetTime | null {
  const match = LONG_TIME.exec(text);
  if (!match) return null;
  const [, month = '', date, year, hours, minutes, seconds, offsetHours, offsetMinutes] = match;
  const day = `${year}-${TWO_DIGITS[MONTHS.indexOf(month) + 1]}-${date}`;
  return buildTime(
    dayNumber(day),
    Number(hours),
    Number(minutes),
    Number(seconds),
    readOffset(offsetHours, offsetMinutes),
  );
}

/** Without an offset the wall clock is the device's. */
function buildTime(
  day: number,
  hours: number,
  minutes: number,
  seconds: number,
  offset: number | null,
): OffsetTime | null {
  const wall = day * DAY_MS + hours * HOUR_MS + minutes * MINUTE_MS + Math.floor(seconds * 1000);
  if (Number.isNaN(wall) || hours > 23 || minutes > 59 || seconds >= 60) return null;
  if (offset !== null) return { ms: wall - offset * MINUTE_MS, offset };
  const utcDate = new Date(wall);
  return deviceTime(
    new Date(utcDate.getUTCFullYear(), utcDate.getUTCMonth(), utcDate.getUTCDate(), hours, minutes, seconds).getTime(),
  );
}

function deviceTime(ms: number): OffsetTime | null {
  const offset = 0 - new Date(ms).getTimezoneOffset();
  return Number.isNaN(offset) ? null : { ms, offset };
}

function readOffset(hours = '+00', minutes = '00'): number {
  const size = Math.abs(Number(hours)) * 60 + Number(minutes);
  return hours.startsWith('-') ? 0 - size : size;
}

function offsetText(time: OffsetTime, separator: string): string {
  const size = Math.abs(time.offset);
  const hours = TWO_DIGITS[Math.floor(size / 60)];
  return `${time.offset < 0 ? '-' : '+'}${hours}${separator}${TWO_DIGITS[size % 60]}`;
}

/** 09:00:00 */
export function clockText(time: OffsetTime): string {
  const wall = time.ms + time.offset * MINUTE_MS;
  const seconds = Math.floor((wall - Math.floor(wall / DAY_MS) * DAY_MS) / 1000);
  const minutes = Math.floor(seconds / 60);
  return `${TWO_DIGITS[Math.floor(minutes / 60)]}:${TWO_DIGITS[minutes % 60]}:${TWO_DIGITS[seconds % 60]}`;
}

function readDayNumber(text: string): number {
  if (text[4] !== '-' || text[7] !== '-') return NaN;
  const year = readDigits(text, 0) * 100 + readDigits(text, 2);
  const month = readDigits(text, 5);
  const date = readDigits(text, 8);
  const exists = month >= 1 && month <= 12 && date >= 1 && date <= daysInMonth(year, month);
  return exists ? Date.UTC(year, month - 1, date) / DAY_MS : NaN;
}

/** Two digits at a position, `NaN` when they are none. */
function readDigits(text: string, position: number): number {
  const tens = text.charCodeAt(position) - 48;
  const ones = text.charCodeAt(position + 1) - 48;
  return tens >= 0 && tens <= 9 && ones >= 0 && ones <= 9 ? tens * 10 + ones : NaN;
}

function daysInMonth(year: number, month: number): number {
  if (month === 2) return year % 4 === 0 && (year % 100 !== 0 || year % 400 === 0) ? 29 : 28;
  return month === 4 || month === 6 || month === 9 || month === 11 ? 30 : 31;
}
