import { getServerUrl } from '@/services/server/serverUrl';
import { withTimeLimit } from '@/services/server/withTimeLimit';

/** Asks whether this is the passcode of test builds. Nobody need be signed in. */
export async function verifyDev(code: string): Promise<{ verified?: boolean }> {
  const answer = fetch(`${getServerUrl()}/api/v1/admin/verify_dev`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ code }),
  });
  return withTimeLimit(answer.then((response) => response.json()));
}
