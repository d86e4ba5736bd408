import type { LocationPermission } from '@/store/actions/device';

/** The browser asks by itself when the camera is opened. */
export async function askForCamera(): Promise<boolean> {
  const stream = await navigator.mediaDevices.getUserMedia({ video: true }).catch(() => undefined);
  for (const track of stream?.getTracks() ?? []) track.stop();
  return stream !== undefined;
}

/** People choose the files: that is all the permission there is. */
export const askForMediaLibrary = async (): Promise<boolean> => true;

/** Asks nobody. */
export async function checkLocationPermission(): Promise<LocationPermission> {
  if (!navigator.permissions?.query) throw new Error('navigator.permissions.query missing');
  const { state } = await navigator.permissions.query({ name: 'geolocation' });
  return { granted: state === 'granted', canAskAgain: state === 'prompt' };
}
