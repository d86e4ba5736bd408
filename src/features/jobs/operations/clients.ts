import { doc, setDoc, updateDoc } from 'firebase/firestore';
import { withoutUndefined } from '@/domain/utils/mergeChanges';
import type { Client } from '@/domain/records/client';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { clientsOf } from '../references';

/** Saves a new or an edited client. */
export async function addClient(pin: string, client: Client): Promise<void> {
  await withTimeLimit(setDoc(doc(clientsOf(pin), client.id), withoutUndefined(client)));
}

/** Jobs and invoices still find it. */
export async function deleteClient(pin: string, clientId: string): Promise<void> {
  await withTimeLimit(updateDoc(doc(clientsOf(pin), clientId), { deleted: true }));
}
