import { settings } from '@/settings';
import { getServerUrl } from '../server/serverUrl';

/** A download address names the server as it was called at the upload. It may have another name or port by now. */
export const currentAddress = (address: string): string =>
  settings.FIREBASE ? address : address.replace(/^https?:\/\/[^/]+(?=\/v0\/b\/)/, getServerUrl);
