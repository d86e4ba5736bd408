import { FieldValue } from 'firebase-admin/firestore';
import { getGeneralValue, invoiceNumberFromClientId, isDraft } from '@/domain/invoices/fields';
import { readStoredInvoice } from '@/domain/invoices/stored';
import type { Invoice } from '@/domain/records/invoice';
import { createPlaces } from '@/domain/utils/rota';
import { companyStands } from '../days/dayLists';
import { isKey, refusal } from '../shared/callers';
import { onDocumentDeleted } from '../shared/events';
import { collection, firestore } from '../shared/firebase';
import { type Fields, readKey } from '../shared/input';
import { requireInvoiceAccess } from './access';

/** Of one client. */
interface Issued {
  /** The numbers that were given out, by invoice. The client may hold one whatever has become of its draft. */
  claims?: Record<string, string>;
  /** Those of deleted invoices. */
  deleted?: string[];
}

/** A client may have a thousand invoices, and many calls may ask at once. */
const inPlace = createPlaces(2);
/** What their numbers follow from: the lines may have megabytes. */
const NUMBERED = ['client', 'status', 'settings'] satisfies (keyof Invoice)[];

const issuedTo = (pin: string, client: string) => collection<Issued>(`CompanyInvoices/${pin}/Issued`).doc(client);

/**
 * Gives a stored draft the next number of its client, and the same one at every further try, also when somebody else has
 * sent it meanwhile. Members cannot count the others' invoices, and a draft is stored with its number only after its mail is
 * out, which can take long on a bad line.
 */
export const claimNumber = (body: Fields, uid: string) => inPlace(uid, () => claim(body, uid));

async function claim(body: Fields, uid: string): Promise<{ number: string }> {
  const pin = readKey(body.companyPin, 'companyPin');
  const id = readKey(body.invoiceId, 'invoiceId');
  const invoices = collection<Invoice>(`CompanyInvoices/${pin}/Invoices`);
  const invoice = (await invoices.doc(id).get()).data();
  await requireInvoiceAccess(pin, uid, invoice);
  const client = readKey(invoice?.client, 'invoiceId');
  // Somebody has picked another one since the sender last saved it.
  if (body.client !== undefined && body.client !== client) throw refusal('another-client', 'failed-precondition');
  const issued = issuedTo(pin, client);

  return firestore.runTransaction(async (transaction) => {
    const { claims = {}, deleted = [] } = (await transaction.get(issued)).data() ?? {};
    const { docs } = await transaction.get(invoices.where('client', '==', client).select(...NUMBERED));
    // The rules do not look into the settings, and one malformed invoice must not stop all others.
    const all = docs.map((document) => readStoredInvoice(document.id, document.data()));
    const own = all.find((one) => one.id === id && !isDraft(one));
    if (own) return { number: numberOf(own) };

    const numbered = all.filter((other) => other.id !== id && other.status !== 'draft');
    const taken = new Set([...Object.values(claims), ...numbered.map(numberOf), ...deleted]);
    let count = numbered.length;
    while (taken.has(invoiceNumberFromClientId(client, count))) count++;
    const number = claims[id] ?? invoiceNumberFromClientId(client, count);
    transaction.set(issued, { claims: { ...claims, [id]: number }, deleted });
    return { number };
  });
}

/** A draft has none yet. */
const NUMBER = /^[\w-]{1,8}-\d{4,9}$/;

/** Earlier releases gave out numbers without a claim. */
export const invoiceDeleted = onDocumentDeleted('CompanyInvoices/{pin}/Invoices/{id}', async ({ params, data }) => {
  const invoice = readStoredInvoice(params.id, data?.data() ?? {});
  const number = numberOf(invoice);
  if (!NUMBER.test(number) || !isKey(invoice.client) || !(await companyStands(params.pin))) return;
  await issuedTo(params.pin, invoice.client).set({ deleted: FieldValue.arrayUnion(number) }, { merge: true });
});

const numberOf = ({ settings }: Pick<Invoice, 'settings'>): string => getGeneralValue(settings, 'invoiceNumber');
