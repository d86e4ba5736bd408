import { HttpsError, onCall } from 'firebase-functions/https';
import { createGeocoding, type GeocodingToken } from '../outgoing/geocoding';

const MARGIN = 10 * 60_000;
let held: GeocodingToken | undefined;

/** All devices share a token until shortly before it ends. */
export const generateHereOAuthToken = onCall(async ({ auth }): Promise<GeocodingToken> => {
  if (!auth) throw new HttpsError('unauthenticated', 'unauthenticated');
  if (!held || held.expiresAt - MARGIN < Date.now()) held = await createGeocoding().token();
  return held;
});
