import { extractError } from '@/domain/utils/errors';
import type { GeoPosition } from '@/domain/records/workDay';
import { notify } from '@/services/reporting/notify';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { settings } from '@/settings';
import { getHereOAuth } from './hereOAuth';

interface Answer {
  items?: { address?: { label?: string } }[];
}

/** People clock in and out at the same places. Those who ask at the same time share one request. */
const labels = new Map<string, Promise<string | undefined>>();

/** The address of a position, if it has one. Where no service tells addresses, the position speaks for itself. */
async function geocode({ latitude, longitude }: GeoPosition): Promise<string | undefined> {
  if (!settings.GEOCODING_URL) return `${latitude.toFixed(5)}, ${longitude.toFixed(5)}`;
  const at = `${latitude},${longitude}`;
  const label = labels.get(at) ?? request(at);
  labels.set(at, label);
  const forget = () => labels.delete(at);
  label.then((found) => found || forget(), forget);
  return label;
}

async function request(at: string): Promise<string | undefined> {
  try {
    const { accessToken } = await getHereOAuth().getToken();
    const url = `${settings.GEOCODING_URL}/v1/revgeocode?at=${at}&lang=en-US`;
    const response = await withTimeLimit(fetch(url, { headers: { Authorization: `Bearer ${accessToken}` } }));
    if (!response.ok) throw new Error(`Geocoding failed with status ${response.status}`);
    const { items }: Answer = await response.json();
    return items?.[0]?.address?.label;
  } catch (error) {
    notify(new Error(extractError(error, 'geocode error')));
    throw error;
  }
}

export const Geocoder = { geocode };
