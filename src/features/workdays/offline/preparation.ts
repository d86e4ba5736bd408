import { ref, runTransaction, update } from 'firebase/database';
import type { ClockPhoto, GeoPosition, WorkDay, WorkDayBreak } from '@/domain/records/workDay';
import { database } from '@/services/firebase/database';
import { uploadFileWithProgress } from '@/services/files/fileStorage';
import { readFile } from '@/services/files/fileStorageRead';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { Geocoder } from '../geocoding/geocoder';
import { findWorkDay } from './sendWorkDay';

type Found = Pick<WorkDay, 'clockInPhoto' | 'clockOutPhoto' | 'startLocation' | 'endLocation' | 'breaks'>;

interface Preparation {
  found: Found;
  /** Nothing is left for another try. */
  isComplete: boolean;
}

/** Uploads the photos and looks up the addresses that a work day lacks because it was clocked without a connection. */
export async function prepareOfflineWorkDay(workDay: WorkDay): Promise<Preparation> {
  const found: Found = {};
  const tries = await Promise.allSettled([
    uploadPhoto(workDay.clockInPhotoLocal).then((photo) => photo && (found.clockInPhoto = photo)),
    uploadPhoto(workDay.clockOutPhotoLocal).then((photo) => photo && (found.clockOutPhoto = photo)),
    geocodeWorkDay(workDay).then(({ geocodeUpdate }) => Object.assign(found, geocodeUpdate)),
  ]);
  return { found, isComplete: tries.every(({ status }) => status === 'fulfilled') };
}

/** The addresses that a work day has positions for and lacks. */
export async function geocodeWorkDay(
  workDay: WorkDay,
): Promise<{ geocodeUpdate: Partial<WorkDay>; hasUpdate: boolean }> {
  const geocodeUpdate: Partial<WorkDay> = {};
  const startLocation = await lookUp(workDay.startPosition, workDay.startLocation);
  if (startLocation) geocodeUpdate.startLocation = startLocation;
  const endLocation = await lookUp(workDay.endPosition, workDay.endLocation);
  if (endLocation) geocodeUpdate.endLocation = endLocation;
  const { breaks } = workDay;
  if (
    breaks?.some(
      (entry) => isMissing(entry.startPosition, entry.startAddress) || isMissing(entry.endPosition, entry.endAddress),
    )
  ) {
    geocodeUpdate.breaks = await Promise.all(breaks.map(geocodeBreak));
  }
  return { geocodeUpdate, hasUpdate: Object.keys(geocodeUpdate).length > 0 };
}

/** Adds to the stored work day what was found for it. Its hours stay as they are now. */
export async function storeFound(workDay: WorkDay, { breaks, ...fields }: Found): Promise<void> {
  const pin = workDay.company ?? '';
  const { stored = [] } = (await findWorkDay(pin, workDay)) ?? {};
  const paths: Record<string, unknown> = {};
  for (const { id } of stored) {
    for (const [field, value] of Object.entries(fields)) paths[`WorkDaysMaster/${pin}/${id}/${field}`] = value;
  }
  if (Object.keys(paths).length > 0) await withTimeLimit(update(ref(database()), paths));
  if (!breaks) return;
  const addresses = new Map(
    breaks.map(({ startTime, startAddress, endAddress }) => [startTime, { startAddress, endAddress }]),
  );
  for (const { id } of stored.filter((record) => record.breaks)) {
    const source = ref(database(), `WorkDaysMaster/${pin}/${id}/breaks`);
    await withTimeLimit(
      runTransaction(
        source,
        (list: WorkDayBreak[] | null) =>
          list?.map((entry) => {
            const found = addresses.get(entry.startTime);
            return {
              ...entry,
              startAddress: entry.startAddress ?? found?.startAddress ?? null,
              endAddress: entry.endAddress ?? found?.endAddress ?? null,
            };
          }) ?? null,
      ),
    );
  }
}

/** Nothing for a photo that is no longer there: the system may have cleaned up. */
async function uploadPhoto(photo: ClockPhoto | null | undefined): Promise<ClockPhoto | undefined> {
  const isThere = photo && (await readFile(photo.url).then(Boolean, () => false));
  if (!isThere) return undefined;
  const { downloadUrl } = await uploadFileWithProgress({ path: photo.url });
  return { ...photo, url: downloadUrl };
}

async function geocodeBreak(entry: WorkDayBreak): Promise<WorkDayBreak> {
  const startAddress = await lookUp(entry.startPosition, entry.startAddress);
  const endAddress = await lookUp(entry.endPosition, entry.endAddress);
  return { ...entry, ...(startAddress && { startAddress }), ...(endAddress && { endAddress }) };
}

const isMissing = (position: GeoPosition | null | undefined, address: string | null | undefined) =>
  Boolean(position && !address);

const lookUp = async (position: GeoPosition | null | undefined, address: string | null | undefined) =>
  position && !address ? Geocoder.geocode(position) : undefined;
