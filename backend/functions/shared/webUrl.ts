import { readSettings } from '../../settings';

/** Where people open the app: in the cloud the project's own address, unless the settings name another. */
export function webUrl(): string {
  const { K_SERVICE: inCloud, GCLOUD_PROJECT, WEB_URL } = process.env;
  return inCloud && !WEB_URL ? `https://${GCLOUD_PROJECT}.web.app` : readSettings().WEB_URL;
}
