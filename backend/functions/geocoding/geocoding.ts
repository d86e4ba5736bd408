import { HttpsError, onCall } from 'firebase-functions/https';
import { readSettings } from '../../settings';
import { readCompanies, readRecord } from '../companies/records';
import { createGeocoding, type GeocodingToken } from '../outgoing/geocoding';
import { isDeveloper, refusal } from '../shared/callers';

const MARGIN = 10 * 60_000;
let held: GeocodingToken | undefined;

/** All devices share a token until shortly before it ends. */
export const generateHereOAuthToken = onCall(async ({ auth }): Promise<GeocodingToken> => {
  if (!auth) throw new HttpsError('unauthenticated', 'unauthenticated');
  if (!(await mayGeocode(auth.uid))) throw refusal('permission-denied', 'permission-denied');
  if (!held || held.expiresAt - MARGIN < Date.now()) held = await createGeocoding().token();
  return held;
});

/** Where people come by invitation only, not before a company has taken them in. The hours of former members may still lack addresses. */
async function mayGeocode(uid: string): Promise<boolean> {
  if (readSettings().NEW_COMPANIES || isDeveloper(uid)) return true;
  return (await readCompanies(uid)) !== null || (await readRecord(`FormerMembers/${uid}`)) !== null;
}
