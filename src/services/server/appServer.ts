import type { ServerFileResult } from '@/domain/records/file';
import { authentication } from '@/services/firebase/auth';
import { settings } from '@/settings';
import { ADDRESS_UNPROVEN } from './proofOfAddress';
import { getServerUrl } from './serverUrl';
import { withTimeLimit } from './withTimeLimit';
import { requireWritable } from './writeLock';

export const REPORT_TOO_LARGE = 'report-too-large';
/** What callers explain to people. */
const EXPLAINED: readonly unknown[] = [ADDRESS_UNPROVEN, REPORT_TOO_LARGE];

/** A year's report of a large company takes a while. */
const ANSWER_TIME = 120_000;

/**
 * Posts to a path below "/api/v1/" as the signed-in user. Any status but 2xx is the cause of a "server_error", or of one that
 * callers explain.
 */
export const callAppServer = (path: string, body: object): Promise<Response> =>
  withTimeLimit(post(path, body), ANSWER_TIME);

/** Has the app server make a file. Fails with "invalid_data" when a part of it is missing. */
export async function requestFile(path: string, body: object): Promise<ServerFileResult> {
  const response = await callAppServer(path, body);
  const { data, name, type, unsent }: Partial<ServerFileResult> = await withTimeLimit(response.json(), ANSWER_TIME);
  if (!data || !name || !type) throw new Error('invalid_data');
  return { data, name, type, ...(unsent && { unsent }) };
}

/** Firebase Hosting ends every answer after a minute, so long reports go past it to the function itself. */
const getAppServer = () =>
  settings.FIREBASE ? `https://us-central1-${settings.FIREBASE.projectId}.cloudfunctions.net/api` : getServerUrl();

async function post(path: string, body: object): Promise<Response> {
  requireWritable();
  // Right after a start the sign-in is not restored yet.
  await authentication().authStateReady();
  const token = await authentication().currentUser?.getIdToken();
  const response = await fetch(`${getAppServer()}/api/v1/${path}`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json', Authorization: `Bearer ${token}` },
    body: JSON.stringify(body),
  });
  if (!response.ok) {
    const { error }: { error?: unknown } = await response.json().catch(() => ({}));
    throw new Error(EXPLAINED.includes(error) ? String(error) : 'server_error', { cause: response.status });
  }
  return response;
}
