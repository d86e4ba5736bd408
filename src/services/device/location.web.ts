import type { GeoPosition } from '@/domain/records/workDay';

const OPTIONS = { enableHighAccuracy: true };

export const getPosition = (): Promise<GeoPosition> =>
  new Promise((resolve, reject) =>
    navigator.geolocation.getCurrentPosition((found) => resolve(positionOf(found)), reject, OPTIONS),
  );

/** Resolves to the function that ends the watch. */
export async function watchPosition(
  onPosition: (position: GeoPosition) => void,
  onError: (reason: unknown) => void,
): Promise<() => void> {
  const id = navigator.geolocation.watchPosition((found) => onPosition(positionOf(found)), onError, OPTIONS);
  return () => navigator.geolocation.clearWatch(id);
}

export const hasLocationServices = async (): Promise<boolean> => 'geolocation' in navigator;

/** Browsers tell it to no page that came over plain HTTP, except from the machine itself. */
export const isPositionAvailable = (): boolean => globalThis.isSecureContext !== false;

const positionOf = ({ coords: { latitude, longitude } }: GeolocationPosition) => ({ latitude, longitude });
