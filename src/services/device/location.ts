import {
  Accuracy,
  getCurrentPositionAsync,
  hasServicesEnabledAsync,
  type LocationObject,
  watchPositionAsync,
} from 'expo-location';
import type { GeoPosition } from '@/domain/records/workDay';

const WATCH = { accuracy: Accuracy.Highest, distanceInterval: 50, timeInterval: 10_000 };

export const getPosition = async (): Promise<GeoPosition> =>
  positionOf(await getCurrentPositionAsync({ accuracy: Accuracy.Highest }));

/** Resolves to the function that ends the watch. */
export async function watchPosition(onPosition: (position: GeoPosition) => void): Promise<() => void> {
  const subscription = await watchPositionAsync(WATCH, (location) => onPosition(positionOf(location)));
  return () => subscription.remove();
}

export const hasLocationServices = (): Promise<boolean> => hasServicesEnabledAsync();

/** Whether the position can be had at all, whatever the person allows. */
export const isPositionAvailable = (): boolean => true;

const positionOf = ({ coords: { latitude, longitude } }: LocationObject) => ({ latitude, longitude });
