import type { LocalMessage } from '../../embeddedFirebase/contracts';

/**
 * On one machine, messages stay there and can be read on a page of the server. Nothing in the cloud: a service without
 * settings must fail there, not swallow messages.
 */
export const localOutbox = () => process.env.LOCAL_OUTBOX;

export async function keepLocally(outbox: string, message: Omit<LocalMessage, 'sentAt'>): Promise<void> {
  const body = JSON.stringify({ ...message, sentAt: Date.now() });
  const headers = { 'Content-Type': 'application/json', Authorization: 'Bearer owner' };
  const response = await fetch(outbox, { method: 'POST', headers, body });
  if (!response.ok) throw new Error(`The local outbox answered ${response.status}.`);
}
