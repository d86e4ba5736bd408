import { deepEqual } from '@/domain/utils/collections';
import { generateUid } from '@/domain/utils/ids';
import { withoutEmpty } from '@/domain/utils/mergeChanges';
import type { Maybe } from '@/domain/utils/types';
import type { ClockPhoto, GeoPosition, WorkDay, WorkDayBreak } from '@/domain/records/workDay';
import { withAddresses } from '@/domain/workDays/breakAddresses';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { uploadFileWithProgress } from '@/services/files/fileStorage';
import { readFile } from '@/services/files/fileStorageRead';
import { fitSelfie } from '@/services/files/mediaPicker';
import { notify } from '@/services/reporting/notify';
import { withCrashReporter } from '@/services/reporting/crashReporter';
import { inTurn } from '@/services/server/inTurn';
import { Geocoder } from '../geocoding/geocoder';
import { findWorkDay } from '../operations/storedShifts';
import { writeWorkDays } from '../operations/workDayApi';
import { lazyLoadModule } from '@/domain/platform/modules';
import { isPermissionDenied } from '@/domain/utils/errors';
import { isOwn } from './account';
import { findEntry, lacksAddress, markPrepared } from './entries';
import type { EntryStore } from './entryStore';
import { deleteLocalPhoto, locateLocalPhoto } from './localPhotos';

export type Found = Pick<WorkDay, 'clockInPhoto' | 'clockOutPhoto' | 'startLocation' | 'endLocation' | 'breaks'>;

/** By the name under which they waited: a failed lookup of the address must not send them again. */
const uploaded = new Map<string, ClockPhoto>();

const preparing = new Set<string>();

/** Hours never wait for photos and addresses: these follow. */
export async function prepareEntry(store: EntryStore, wanted: string): Promise<void> {
  const entry = findEntry(store.get(), wanted);
  if (!entry?.unprepared || entry.offline || !isOwn(entry.account) || preparing.has(entry.id)) return;
  const { id } = entry;
  preparing.add(id);
  withCrashReporter((reporter) => reporter.leaveBreadcrumb('prepareOfflineWorkDay'));
  try {
    const { found, isComplete } = await prepareOfflineWorkDay(entry);
    await storeFound(entry, found).catch(async (error) => {
      const { handInFound } = await lazyLoadModule(() => import('./lateHours'));
      if (!isPermissionDenied(error) || !(await handInFound(entry, found))) throw error;
    });
    if (!isComplete) throw new Error('clock-in-unprepared');
    await store.change(markPrepared(store.get(), entry, found));
    for (const photo of [entry.clockInPhotoLocal, entry.clockOutPhotoLocal]) {
      if (photo) void deleteLocalPhoto(photo.url).catch(notify);
    }
  } finally {
    preparing.delete(id);
  }
  // An event that came meanwhile may have brought more.
  if (findEntry(store.get(), id)?.updatedAt !== entry.updatedAt) await prepareEntry(store, id);
}

/**
 * Uploads the photos and looks up the addresses that a work day lacks because it was clocked without a connection. `isComplete` when
 * nothing is left for another try.
 */
export async function prepareOfflineWorkDay(workDay: WorkDay) {
  const found: Found = {};
  const tries = await Promise.allSettled([
    uploadPhoto(workDay.clockInPhotoLocal).then((photo) => photo && (found.clockInPhoto = photo)),
    uploadPhoto(workDay.clockOutPhotoLocal).then((photo) => photo && (found.clockOutPhoto = photo)),
    geocodeWorkDay(workDay).then((addresses) => Object.assign(found, addresses)),
  ]);
  return { found, isComplete: tries.every(({ status }) => status === 'fulfilled') };
}

/** The addresses that a work day has positions for and lacks. */
async function geocodeWorkDay(workDay: WorkDay): Promise<Found> {
  const { startPosition, startLocation, endPosition, endLocation, breaks } = workDay;
  return withoutEmpty({
    startLocation: await lookUp(startPosition, startLocation),
    endLocation: await lookUp(endPosition, endLocation),
    breaks: breaks?.some(lacksAddress) ? await Promise.all(breaks.map(geocodeBreak)) : null,
  });
}

/** Adds to the stored work day what was found for it. Its hours stay as they are now. */
async function storeFound(workDay: WorkDay, found: Found): Promise<void> {
  if (Object.keys(found).length === 0) return;
  const pin = workDay.company ?? '';
  await inTurn(pin, [workDay.employeeID], generateUid(), async (turn) => {
    const stored = await findWorkDay(pin, workDay);
    const next = stored.map((record) => {
      const breaks = withAddresses(record.breaks, found.breaks);
      const next = withoutEmpty({ ...record, ...found, breaks });
      return deepEqual(record, next) ? record : { ...next, updatedAt: (record.updatedAt ?? 0) + 1 };
    });
    await writeWorkDays(turn, pin, stored, next);
  });
}

/** Nothing for a photo that is no longer there: the system may have cleaned up. */
async function uploadPhoto(photo: ClockPhoto | null | undefined): Promise<ClockPhoto | undefined> {
  if (!photo) return undefined;
  if (uploaded.has(photo.url)) return uploaded.get(photo.url);
  const path = await locateLocalPhoto(photo.url);
  const isThere = path && (await readFile(path).then(Boolean, () => false));
  if (!isThere) return undefined;
  const taken = { ...photo, uri: path, type: 'image' as const };
  // A large photo is better than none.
  const { uri, width, height } = await fitSelfie(taken).catch(() => taken);
  const { downloadUrl } = await uploadFileWithProgress({ path: uri });
  const stored = { url: downloadUrl, width, height };
  uploaded.set(photo.url, stored);
  return stored;
}

const geocodeBreak = async (entry: WorkDayBreak): Promise<WorkDayBreak> => ({
  ...entry,
  startAddress: entry.startAddress || (await lookUp(entry.startPosition)),
  endAddress: entry.endAddress || (await lookUp(entry.endPosition)),
});

async function lookUp(position: Maybe<GeoPosition>, known?: Maybe<string>): Promise<string | undefined> {
  if (!position || known) return undefined;
  void logFirebaseEvent('geocode');
  return Geocoder.geocode(position);
}
