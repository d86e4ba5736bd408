import { createHash } from 'node:crypto';
import { networkOf } from '@/domain/platform/networks';
import { database } from './firebase';

const HOUR = 3_600_000;

export interface Window {
  count: number;
  since: number;
}

/** Counts a use of something that is limited by the hour, or with -1 takes it back; false when there were too many. */
export async function countUse(kind: string, key: string, most: number, uses: 1 | -1 = 1): Promise<boolean> {
  // Keys of the database hold no dots, and addresses of people need not stand in it.
  const name = createHash('sha256').update(key.toLowerCase()).digest('hex');
  const { snapshot } = await database.ref(`Limits/${kind}/${name}`).transaction((window: Window | null): Window => {
    // One that begins far ahead is from a clock that was wrong.
    const open = window !== null && Math.abs(Date.now() - window.since) < HOUR;
    return open ? { ...window, count: window.count + uses } : { count: Math.max(0, uses), since: Date.now() };
  });
  return Number(snapshot.child('count').val()) <= most;
}

/** Counts by the network that a call comes from. Everybody on this machine would share one limit. */
export const countCall = async (kind: string, { ip = '' }: { ip?: string }, most: number, uses?: -1) =>
  isThisMachine(ip) || countUse(kind, networkOf(ip), most, uses);

const isThisMachine = (address: string) => /^((::ffff:)?127(\.\d+){3}|::1)$/.test(address);
