import { createHash, randomUUID } from 'node:crypto';
import { getGeneralValue, getPrintedFields } from '@/domain/invoices/fields';
import { getInvoiceTotals } from '@/domain/invoices/sums';
import { formatDocumentMoney } from '@/domain/pay/money';
import type { Client } from '@/domain/records/client';
import type { Company } from '@/domain/records/company';
import type { InvoiceField } from '@/domain/records/invoice';
import { currencyOfRegion } from '@/domain/regions/regions';
import { requireInvoiceAccess } from '../invoices/access';
import { admitRecipient, answersTo, quote } from '../outgoing/recipients';
import { refusal } from '../shared/callers';
import { collection } from '../shared/firebase';
import { type Fields, readAddress, readKey } from '../shared/input';
import { type DocumentFile, type FileReply, mailDocument, toFileName, toReply } from './delivery';
import { readInvoice, type SentInvoice } from './invoiceRequest';
import { type Asker, makeInTurn } from './pace';

export async function downloadInvoice(body: Fields, uid: string, asker: Asker): Promise<FileReply> {
  const { company, invoice } = await readOwnInvoice(body, uid);
  return toReply(await writeInvoice(company, invoice, asker));
}

/** Mails an invoice to its client, and to nobody else. */
export async function sendInvoice(body: Fields, uid: string, asker: Asker): Promise<FileReply> {
  const { company, invoice } = await readOwnInvoice(body, uid);
  const to = readAddress(body.email, 'email');
  const clients = collection<Client>(`CompanyClients/${company.pin}/Clients`);
  const client = (await clients.doc(readKey(invoice.client, 'client')).get()).data();
  if (String(client?.email).trim().toLowerCase() !== to.toLowerCase())
    throw refusal('not-the-clients-email', 'invalid-argument');
  if (!(await admitRecipient(company, uid, to))) throw refusal('too-many-mails', 'resource-exhausted');

  const file = await writeInvoice(company, invoice, asker);
  const key = keyOf(company.pin, to, body.sendId, invoice);
  const replyTo = await answersTo(uid);
  await mailDocument({ key, kind: 'invoice', to, replyTo, ...describeInvoice(company, invoice) }, file);
  return toReply(file);
}

/** Who hears no answer sends the same invoice once more under the same `sendId`. Any change of it is a new mail. */
function keyOf(pin: string, to: string, sendId: unknown = randomUUID(), invoice: SentInvoice): string {
  const content = JSON.stringify([pin, to, sendId, invoice]);
  return `invoice-${createHash('sha256').update(content).digest('hex')}`;
}

async function readOwnInvoice(body: Fields, uid: string): Promise<{ company: Company; invoice: SentInvoice }> {
  const pin = readKey(body.companyPin, 'companyPin');
  const invoice = readInvoice(body.invoice);
  return { company: await requireInvoiceAccess(pin, uid, invoice), invoice };
}

async function writeInvoice(company: Company, invoice: SentInvoice, asker: Asker): Promise<DocumentFile> {
  // Loaded late: most runs of the functions draw nothing.
  const { drawInvoice } = await import('./pdf/invoice');
  const name = toFileName(['Invoice', getGeneralValue(invoice.settings, 'invoiceNumber')], 'pdf');
  const data = await makeInTurn(asker, () => drawInvoice(invoice, currencyOf(company)));
  return { name, type: 'application/pdf', data };
}

/** The mail tells nothing that the invoice hides, and has no room for a message of its own. */
function describeInvoice(company: Company, { settings, lineItems }: SentInvoice): { subject: string; text: string } {
  const name = quote(company.name);
  const details = getKnownFields(settings.generalDetails);
  const number = details.find(({ type }) => type === 'invoiceNumber')?.value;
  const currency = currencyOf(company);
  const due = formatDocumentMoney(getInvoiceTotals(lineItems, settings.taxAmount, currency).total, currency);
  const paragraphs = [
    [`${name} has sent you an invoice. It is attached to this e-mail.`],
    [...details.map(({ title, value }) => `${quote(title)}: ${quote(value)}`), `Amount due: ${due}`],
    getKnownFields(settings.yourDetails).map(({ value }) => quote(value)),
  ];
  return {
    subject: `Invoice ${number ? `${quote(number)} ` : ''}from ${name}`,
    text: `${paragraphs
      .map((lines) => lines.join('\n'))
      .join('\n\n')
      .trim()}\n`,
  };
}

/** One line of each kind. Those that somebody has added stand in the file. */
const getKnownFields = (fields: readonly InvoiceField[]) =>
  getPrintedFields(fields).filter(
    ({ type }, index, all) => type !== 'custom' && all.findIndex((other) => other.type === type) === index,
  );

const currencyOf = ({ currencyCode, locale }: Company) => currencyCode || currencyOfRegion(locale);
