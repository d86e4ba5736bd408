import { invoiceNumberFromClientId } from '@/domain/invoices/fields';
import type { Invoice } from '@/domain/records/invoice';
import { collection, firestore } from '../shared/firebase';
import { type Fields, fieldsOf, readKey } from '../shared/input';
import { requireInvoiceAccess } from './access';

/** The numbers that drafts of one client were given, by invoice. */
interface Issued {
  claims?: Record<string, string>;
}

/**
 * Gives a stored draft the next number of its client, and the same one at every further try. Members cannot count the
 * others' invoices, and a draft is stored with its number only after its mail is out: until then it is kept here.
 */
export async function claimNumber(body: Fields, uid: string): Promise<{ number: string }> {
  const pin = readKey(body.companyPin, 'companyPin');
  const id = readKey(body.invoiceId, 'invoiceId');
  const invoices = collection<Invoice>(`CompanyInvoices/${pin}/Invoices`);
  const invoice = (await invoices.doc(id).get()).data();
  await requireInvoiceAccess(pin, uid, invoice);
  const client = readKey(invoice?.client, 'invoiceId');
  const issued = collection<Issued>(`CompanyInvoices/${pin}/Issued`).doc(client);

  return firestore.runTransaction(async (transaction) => {
    const stored = Object.entries((await transaction.get(issued)).data()?.claims ?? {});
    const { docs } = await transaction.get(invoices.where('client', '==', client));
    const numbered = docs.filter((other) => other.id !== id && other.data().status !== 'draft');
    const waiting = new Set(docs.filter((other) => !numbered.includes(other)).map((draft) => draft.id));
    const claims = new Map(stored.filter(([draft]) => waiting.has(draft)));

    const taken = new Set([...claims.values(), ...numbered.map((other) => numberOf(other.data()))]);
    let count = numbered.length;
    while (taken.has(invoiceNumberFromClientId(client, count))) count++;
    const number = claims.get(id) ?? invoiceNumberFromClientId(client, count);
    transaction.set(issued, { claims: { ...Object.fromEntries(claims), [id]: number } });
    return { number };
  });
}

/** The rules do not look into the settings, and one malformed invoice must not stop all others. */
function numberOf({ settings }: Invoice): unknown {
  const { generalDetails } = fieldsOf(settings);
  if (!Array.isArray(generalDetails)) return undefined;
  return generalDetails.map(fieldsOf).find(({ type }) => type === 'invoiceNumber')?.value;
}
