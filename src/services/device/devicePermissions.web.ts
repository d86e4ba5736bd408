import AsyncStorage from '@react-native-async-storage/async-storage';
import type { LocationPermission } from '@/store/actions/device';

/** The browser asks by itself when the camera is opened. */
export async function askForCamera(): Promise<boolean> {
  const stream = await navigator.mediaDevices.getUserMedia({ video: true }).catch(() => undefined);
  for (const track of stream?.getTracks() ?? []) track.stop();
  return stream !== undefined;
}

/** People choose the files: that is all the permission there is. */
export const askForMediaLibrary = async (): Promise<boolean> => true;

/** Some browsers go on saying "prompt" after a yes that holds for the visit. */
let isLocationAllowed = false;

const ALLOWED_BEFORE = 'LOCATION_ALLOWED';

/** At each visit, Safari says "prompt" until a position is wanted, whatever it was told before. */
const wasAllowedBefore = async (): Promise<boolean> =>
  navigator.vendor.startsWith('Apple') && (await AsyncStorage.getItem(ALLOWED_BEFORE).catch(() => null)) === 'yes';

/** Asks nobody. */
export async function checkLocationPermission(): Promise<LocationPermission> {
  if (!navigator.permissions?.query) throw new Error('navigator.permissions.query missing');
  const { state } = await navigator.permissions.query({ name: 'geolocation' });
  const canAskAgain = state === 'prompt';
  const isAllowed = canAskAgain && (isLocationAllowed || (await wasAllowedBefore()));
  return { granted: state === 'granted' || isAllowed, canAskAgain };
}

/** The browser asks when a position is wanted. Finding none is no refusal, and nobody waits for that. */
export async function askForLocation(): Promise<LocationPermission> {
  isLocationAllowed = await new Promise((resolve) => {
    // Chromium's time limit would run while the person decides.
    navigator.geolocation.getCurrentPosition(
      () => resolve(true),
      (error) => resolve(error.code !== error.PERMISSION_DENIED),
      { maximumAge: Infinity },
    );
    const follow = (status: PermissionStatus) => {
      const read = () => status.state !== 'prompt' && resolve(status.state === 'granted');
      read();
      status.onchange = read;
    };
    navigator.permissions?.query({ name: 'geolocation' }).then(follow, () => {});
  });
  // There may be no room.
  void AsyncStorage.setItem(ALLOWED_BEFORE, isLocationAllowed ? 'yes' : 'no').catch(() => {});
  return { granted: isLocationAllowed };
}
