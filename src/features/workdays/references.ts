import { endAt, orderByChild, type Query, query, ref, startAt } from 'firebase/database';
import { database } from '@/services/firebase/database';

/** The records below a path whose day lies in a range. */
export function daysOf(path: string, startDay?: string, endDay?: string): Query {
  const bounds = [...(startDay ? [startAt(startDay)] : []), ...(endDay ? [endAt(endDay)] : [])];
  return query(ref(database(), path), orderByChild('queryDate'), ...bounds);
}
