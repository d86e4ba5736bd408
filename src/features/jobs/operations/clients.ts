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
 * Writes some fields of a client, whatever they hold by now, and leaves the rest to colleagues. `opened` is the client as the
 * changes began with it, the same for all tries; `isDeleted` tells whether it has been deleted since.
 */
export async function changeClient(
  pin: string,
  changes: Partial<Client>,
  opened: Client,
  isDeleted?: boolean,
): Promise<void> {
  const record = { ...opened, deleted: isDeleted };
  const before = { ...record, ...Object.fromEntries(Object.keys(changes).map((field) => [field, undefined])) };
  const options = { outlivesDeletion: true, opening: opened };
  await saveDocument(doc(clientsOf(pin), opened.id), { ...record, ...changes }, before, options);
}

/** Jobs and invoices still find it. */
export async function deleteClient(pin: string, clientId: string): Promise<void> {
  await markDeleted(doc(clientsOf(pin), clientId));
}
