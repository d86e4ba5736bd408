import AsyncStorage from '@react-native-async-storage/async-storage';

/** Of the device, whoever signs in; in milliseconds since the epoch. */
export interface RatingData {
  /** The first open; written once. */
  lastOpen?: number;
  lastRatingRequest?: number;
  ratingConfirmedAt?: number;
}

const KEY = 'RATING_DATA';

export async function getRatingData(): Promise<RatingData | null> {
  try {
    const data: unknown = JSON.parse((await AsyncStorage.getItem(KEY)) ?? 'null');
    return typeof data === 'object' ? data : null;
  } catch {
    return null;
  }
}

/** When it fails, the record in memory still rules this run. */
export const saveRatingData = (data: RatingData): Promise<void> =>
  AsyncStorage.setItem(KEY, JSON.stringify(data)).catch(() => {});

export const shouldStopRatingRequest = (data: RatingData, isSignedIn: boolean, testMode: boolean): boolean =>
  Boolean(data.ratingConfirmedAt) || !shouldAskInitialRating(data, isSignedIn, testMode);

/** Once, and never on the weekday of the first open. */
function shouldAskInitialRating(data: RatingData, isSignedIn: boolean, testMode: boolean): boolean {
  if (!isSignedIn || data.lastRatingRequest) return false;
  return testMode || new Date(data.lastOpen ?? Date.now()).getDay() !== new Date().getDay();
}
