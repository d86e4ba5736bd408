import { getGeneralValue, invoiceNumberFromClientId, isDraft } from '@/domain/invoices/fields';
import { readStoredInvoice } from '@/domain/invoices/stored';
import type { Invoice } from '@/domain/records/invoice';
import { collection, firestore } from '../shared/firebase';
import { type Fields, readKey } from '../shared/input';
import { requireInvoiceAccess } from './access';

/** The numbers that drafts of one client were given, by invoice. */
interface Issued {
  claims?: Record<string, string>;
}

/**
 * Gives a stored draft the next number of its client, and the same one at every further try, also when somebody else has
 * sent it meanwhile. Members cannot count the others' invoices, and a draft is stored with its number only after its mail is
 * out: until then it is kept here.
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
    // The rules do not look into the settings, and one malformed invoice must not stop all others.
    const all = docs.map((document) => readStoredInvoice(document.id, document.data()));
    const own = all.find((one) => one.id === id && !isDraft(one));
    if (own) return { number: numberOf(own) };

    const numbered = all.filter((other) => other.id !== id && other.status !== 'draft');
    const waiting = new Set(all.filter((other) => !numbered.includes(other)).map((draft) => draft.id));
    const claims = new Map(stored.filter(([draft]) => waiting.has(draft)));

    const taken = new Set([...claims.values(), ...numbered.map(numberOf)]);
    let count = numbered.length;
    while (taken.has(invoiceNumberFromClientId(client, count))) count++;
    const number = claims.get(id) ?? invoiceNumberFromClientId(client, count);
    transaction.set(issued, { claims: { ...Object.fromEntries(claims), [id]: number } });
    return { number };
  });
}

const numberOf = ({ settings }: Invoice): string => getGeneralValue(settings, 'invoiceNumber');
