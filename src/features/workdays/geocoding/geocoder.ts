import { extractError } from '@/domain/utils/errors';
import type { GeoPosition } from '@/domain/records/workDay';
import { notify } from '@/services/reporting/notify';
import { getServerUrl } from '@/services/server/serverUrl';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { settings } from '@/settings';
import { getHereOAuth } from './hereOAuth';

interface Answer {
  items?: { address?: { label?: string } }[];
}

/** People clock in and out at the same places. */
const labels = new Map<string, string>();

/** The address of a position, if it has one. */
async function geocode(position: GeoPosition): Promise<string | undefined> {
  const { latitude, longitude } = position;
  const at = `${latitude},${longitude}`;
  const known = labels.get(at);
  if (known) return known;
  try {
    const { accessToken } = await getHereOAuth().getToken();
    const url = `${settings.GEOCODING_URL || getServerUrl()}/v1/revgeocode?at=${at}&lang=en-US`;
    const response = await withTimeLimit(fetch(url, { headers: { Authorization: `Bearer ${accessToken}` } }));
    if (!response.ok) throw new Error(`Geocoding failed with status ${response.status}`);
    const { items }: Answer = await response.json();
    const label = items?.[0]?.address?.label;
    if (label) labels.set(at, label);
    return label;
  } catch (error) {
    notify(new Error(extractError(error, 'geocode error')));
    throw error;
  }
}

export const Geocoder = { geocode };
