import { HOUR_MS, instantOf, MINUTE_MS, toDay } from '../dates/dates';
import { localizedMoment } from '../dates/localizedDates';
import type { DateRange } from '../records/dateRange';
import type { CompanyInviteLink } from '../records/invitations';
import type { ActiveUser, Employee } from '../records/people';
import type { Translate } from '../platform/translate';

export const deviceNumber = new Intl.NumberFormat();

/** The digit zero in the device's numerals. */
export const localizedZero = deviceNumber.format(0);
/** An empty time input. */
export const localizedTimePlaceholder = `${localizedZero}:${localizedZero}${localizedZero}`;

// --- Durations in milliseconds

type HourLetters = Translate<'common:hour_single_letter' | 'common:minute_single_letter'>;

/** "7h 30m" on screens, which pass their texts; "7.50" or "7:30" in reports, which pass the layout's time format. */
export function formatHours(duration: number | null | undefined, form: HourLetters | 'hours' | 'hoursMinutes'): string {
  const ms = Math.max(Number(duration) || 0, 0);
  if (form === 'hours') return (ms / HOUR_MS).toFixed(2);
  const [hours, minutes] = [getHours(ms), getMinutes(ms)];
  if (form === 'hoursMinutes') return `${hours}:${padZeros(String(minutes))}`;
  const parts = [];
  if (hours > 0) parts.push(deviceNumber.format(hours) + form('common:hour_single_letter'));
  if (minutes > 0 || hours === 0) parts.push(deviceNumber.format(minutes) + form('common:minute_single_letter'));
  return parts.join(' ');
}

/** Two digits for a time input; what is no such text becomes "00". */
export function padZeros(digits: string): string {
  if (digits.length === 2) return digits;
  return digits.length === 1 ? `0${digits}` : '00';
}

export function padStartingZeros(number: number, width: number): string {
  return String(number).padStart(width, '0');
}

export function getHours(duration: number): number {
  return Math.floor(Math.max(duration, 0) / HOUR_MS);
}

/** The minutes past the last whole hour. */
export function getMinutes(duration: number): number {
  return Math.floor((Math.max(duration, 0) % HOUR_MS) / MINUTE_MS);
}

/** Drops the seconds; never rounds up. */
export function roundMsToNearestMinute(duration: number): number {
  return duration - (duration % MINUTE_MS);
}

/** A whole minute on a whole minute, so that a clock ticks once a minute. */
export function millisecondsToNextMinute(time: number): number {
  return MINUTE_MS - (time % MINUTE_MS);
}

// --- Ranges

/** "Jan 5 - Jan 18" in the user's language, with years unless all of it is this year. */
export function formatTextPayPeriod({ start, end }: DateRange, showEndYear = false): string {
  if (!start || !end) return '';
  const thisYear = toDay().slice(0, 4);
  const showYears = !start.startsWith(thisYear) || !end.startsWith(thisYear);
  const text = (day: string, withYear: boolean) => localizedMoment(day).format(withYear ? 'MMM D YYYY' : 'MMM D');
  return `${text(start, showYears)} - ${text(end, showYears || showEndYear)}`;
}

/** The key of a range in lists and caches. */
export function formatDateRange({ start, end }: DateRange): string {
  return `${start}-${end}`;
}

// --- Texts

/** 1st, 2nd, 3rd, 4th; 11th to 13th. */
export function numberWithSuffix(number: number): string {
  const isTeen = number % 100 > 10 && number % 100 < 14;
  const suffix = isTeen ? 'th' : (['th', 'st', 'nd', 'rd'][number % 10] ?? 'th');
  return number + suffix;
}

/** "all" capitalises every word and lowers the rest, "start" only raises the first letter. */
export function capitalize(text: string, mode: 'all' | 'start' = 'all'): string {
  const raise = (word: string) => word.charAt(0).toUpperCase() + word.slice(1);
  return mode === 'all' ? text.toLowerCase().split(' ').map(raise).join(' ') : raise(text);
}

const MAX_TITLE_LENGTH = 25;

/** The title of a group chat without a name. */
export function getChatMembersName(
  userIds: readonly string[] | null | undefined,
  users: Readonly<Record<string, Pick<Employee, 'name'>>>,
  activeUser: Pick<ActiveUser, 'id'>,
): string {
  const others = userIds?.filter((id) => id !== activeUser.id) ?? [];
  const names = others.map((id) => users[id]?.name ?? 'User').join(', ');
  return names.length > MAX_TITLE_LENGTH ? `${names.slice(0, MAX_TITLE_LENGTH)} ...` : names;
}

/** The time left, in the largest unit of which there is more than one. */
export function getCompanyInviteLinkExpiryText({ expiry }: Pick<CompanyInviteLink, 'expiry'>): string {
  const seconds = Math.max((instantOf(expiry) - Date.now()) / 1000, 0);
  const units = [
    ['days', 86_400],
    ['hours', 3600],
    ['minutes', 60],
  ] as const;
  for (const [unit, length] of units) {
    const count = Math.floor(seconds / length);
    if (count > 1) return `${count} ${unit}`;
  }
  return `${Math.floor(seconds)} seconds`;
}
