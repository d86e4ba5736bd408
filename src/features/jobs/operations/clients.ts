import { doc, getDocFromServer } from 'firebase/firestore';
import type { Client } from '@/domain/records/client';
import type { Together } from '@/domain/utils/mergeChanges';
import { markDeleted, saveDocument } from '@/services/server/saveDocument';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { clientsOf } from '../references';

/** The client that an address names; nothing when there is none. */
export async function getClient(pin: string, clientId: string): Promise<Client | undefined> {
  return (await withTimeLimit(getDocFromServer(doc(clientsOf(pin), clientId)))).data();
}

const ADDRESS: Together<Client> = [['address1', 'address2', 'city', 'state', 'postalCode', 'country']];

/** Saves a client. `opened` is the client as its form began with it, null for a new one. */
export async function addClient(pin: string, client: Client, opened: Client | null): Promise<void> {
  await saveDocument(doc(clientsOf(pin), client.id), client, opened, { together: ADDRESS, outlivesDeletion: true });
}

/**
 * Writes some fields of a client, whatever they hold by now. The rest stays as it is `known`: a colleague may have corrected that
 * since the client was `opened`, which all tries name.
 */
export async function changeClient(
  pin: string,
  known: Client,
  changes: Partial<Client>,
  opened: Client,
): Promise<void> {
  const before = { ...known, ...Object.fromEntries(Object.keys(changes).map((field) => [field, undefined])) };
  const options = { together: ADDRESS, outlivesDeletion: true, opening: opened };
  await saveDocument(doc(clientsOf(pin), known.id), { ...known, ...changes }, before, options);
}

/** Jobs and invoices still find it. */
export async function deleteClient(pin: string, clientId: string): Promise<void> {
  await markDeleted(doc(clientsOf(pin), clientId));
}
