/*
 * Turns the raw company records into three sorted lists and a count of active companies, and rates
 * how long a company has been inactive. Sorting by date compares calendar days, while the count
 * and the rating use whole days of elapsed time from daysSince.
 */
import { DAY_MS, parseTime, toDay } from '@/domain/dates/dates';
import type { CompanyAnalytic } from '@/store/actions/analytics';
import { compareTexts } from '@/domain/utils/compareTexts';

export type UsageOrder = 'new' | 'active' | 'usage';

export interface Usage {
  lists: Record<UsageOrder, CompanyAnalytic[]>;
  activeCount: number;
}

export type Inactivity = 'none' | 'some' | 'long';

const ACTIVE_DAYS = 7;

/** The companies whose name begins with the search, in every order. */
export function listUsage(all: readonly CompanyAnalytic[], search: string, now = Date.now()): Usage {
  const start = search.toLowerCase();
  // Records without a name are left out of the lists and the count. An empty search keeps all the
  // others, as every text starts with the empty one.
  const found = all.filter(({ name }) => name && name.toLowerCase().startsWith(start));
  return {
    lists: {
      new: latestFirst(found, 'initDate'),
      active: latestFirst(found, 'lastActive'),
      usage: [...found].sort((a, b) => (b.usage ?? -1) - (a.usage ?? -1)),
    },
    activeCount: found.filter(({ lastActive }) => daysSince(lastActive, now) < ACTIVE_DAYS).length,
  };
}

/** A threshold of 0 counts as none. */
export function rateInactivity(lastActive: string, threshold: number, now = Date.now()): Inactivity {
  // With a threshold of 10, 5 days are none, 6 to 10 are some and 11 are long.
  const [days, most] = [daysSince(lastActive, now), threshold || ACTIVE_DAYS];
  return days > most ? 'long' : days > most / 2 ? 'some' : 'none';
}

/** The day of a time on this device's calendar; empty for what is no time. */
export function localDay(text: string | undefined): string {
  const time = parseTime(text);
  return time ? toDay(time.ms) : '';
}

/**
 * Works on a mapped copy, so the given records keep their order, and reads each day once instead
 * of at every comparison. Companies of the same day follow by name.
 */
function latestFirst(records: readonly CompanyAnalytic[], field: 'initDate' | 'lastActive'): CompanyAnalytic[] {
  return records
    .map((record) => ({ record, day: localDay(record[field]), name: record.name ?? '' }))
    .sort((a, b) => compareTexts(b.day, a.day) || compareTexts(a.name, b.name))
    .map(({ record }) => record);
}

function daysSince(text: string | undefined, now: number): number {
  const time = parseTime(text);
  // A missing or unreadable time is infinitely long ago, so it rates as long and never counts as
  // active. Part of a day is cut off: 6 days and 23 hours give 6.
  return time ? Math.trunc(Math.abs(now - time.ms) / DAY_MS) : Infinity;
}
