import { createHash } from 'node:crypto';
import { readRecord } from '../companies/records';
import { onValueWritten } from '../shared/events';
import { database } from '../shared/firebase';

interface Holder {
  uid: string;
  deviceId: string;
  since: number;
}

/**
 * A device shows the pushes of one person only. When the next one signs in there, the token may still stand under the
 * one before, whose sign-out did not get through.
 */
export const deviceTokenWritten = onValueWritten('/DeviceTokens/{uid}/{deviceId}', async ({ params, data, time }) => {
  const { uid, deviceId } = params;
  const isHere = (holder: Holder | null) => holder?.uid === uid && holder.deviceId === deviceId;
  const [old, token]: unknown[] = [data.before.val(), data.after.val()];

  if (typeof old === 'string' && old !== token && isHere(await readRecord(holderOf(old)))) {
    await database.ref(holderOf(old)).remove();
  }
  if (typeof token !== 'string') return;
  const holder = { uid, deviceId, since: Date.parse(time) };
  const other = await readRecord<Holder>(holderOf(token));
  const isLate = other !== null && other.since > holder.since;
  if (!isLate) await database.ref(holderOf(token)).set(holder);
  if (other && !isHere(other)) await removeToken(token, isLate ? holder : other);
});

/** Whose sign-ins have ended gets no pushes, either: a device may be in somebody else's hands. Those still signed in register again. */
export const forgetDevices = (uid: string): Promise<void> => database.ref(`DeviceTokens/${uid}`).remove();

const holderOf = (token: string) => `TokenHolders/${createHash('sha256').update(token).digest('hex')}`;

async function removeToken(token: string, { uid, deviceId }: Holder): Promise<void> {
  const path = `DeviceTokens/${uid}/${deviceId}`;
  if ((await readRecord(path)) === token) await database.ref(path).remove();
}
