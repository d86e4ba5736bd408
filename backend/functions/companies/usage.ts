import { addDays, toDay } from '@/domain/dates/dates';
import type { RecordedDate } from '@/domain/records/recordedDate';
import { compareVersions } from '@/domain/platform/versions';
import { database, firestore } from '../shared/firebase';
import { fieldsOf } from '../shared/input';
import { readRecord } from './records';

const HOUR = 3_600_000;

/** Notes that somebody in the company works with the app, and with which one. An hour is exact enough. */
export async function noteActivity(pin: string, uid: string | undefined): Promise<void> {
  const usage = await readRecord<{ lastActive?: string }>(`Analytics/${pin}`);
  if (!usage || Date.parse(usage.lastActive ?? '') > Date.now() - HOUR) return;
  const lastActive = new Date().toISOString();
  await database.ref(`Analytics/${pin}`).update({ lastActive, ...(uid && (await readVersion(uid))) });
}

const PLATFORMS = ['android', 'ios', 'web'];
const LONGEST_VERSION = 20;

/** The newest version that somebody has, and where. People write that record themselves. */
export async function readVersion(uid: string): Promise<{ platform: string; version: string } | undefined> {
  const versions = fieldsOf((await firestore.doc(`UserVersions/${uid}`).get()).get('latestVersion'));
  const [newest] = PLATFORMS.flatMap((platform) => {
    const version = versions[platform];
    return typeof version === 'string' && version.length <= LONGEST_VERSION ? [{ platform, version }] : [];
  }).sort((a, b) => compareVersions(b.version, a.version));
  return newest;
}

const DAYS = 30;

/** How many work days the company has recorded lately. */
export async function countUsage(pin: string): Promise<void> {
  const today = toDay(Date.now());
  const range = database.ref(`RecordedDates/${pin}`).orderByChild('date').startAt(addDays(today, -DAYS)).endAt(today);
  const days: Record<string, RecordedDate> = (await range.get()).val() ?? {};
  const usage = Object.values(days).flatMap(({ user }) => Object.values(user ?? {}).flat()).length;
  const path = `Analytics/${pin}/usage`;
  const stored = await readRecord<number>(path);
  if (stored !== null && stored !== usage) await database.ref(path).set(usage);
}
