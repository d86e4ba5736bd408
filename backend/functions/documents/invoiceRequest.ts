import { clientFieldTypes, generalFieldTypes } from '@/domain/invoices/fields';
import type { Invoice, InvoiceField, InvoiceLineItem } from '@/domain/records/invoice';
import { fieldsOf, invalid, readChoice, readList, readText } from '../shared/input';

/** What is printed of an invoice, and whose it is. */
export type SentInvoice = Required<Pick<Invoice, 'settings' | 'lineItems' | 'client' | 'createdBy'>>;

const MOST_LINE_ITEMS = 1000;
const MOST_FIELDS = 100;
const LONGEST_TEXT = 5000;
const LONGEST_LABEL = 300;
/** Of all texts together: about a hundred pages. */
const LONGEST_INVOICE = 300_000;

/** The invoice travels in the request, because it is sent before it is stored with its number. */
export function readInvoice(value: unknown): SentInvoice {
  const { settings, lineItems, client, createdBy } = fieldsOf(value);
  if (!settings) throw invalid('invoice');
  const { yourDetails, clientDetails, generalDetails, taxLabel, taxAmount } = fieldsOf(settings);
  const invoice = {
    settings: {
      yourDetails: readFields(yourDetails),
      clientDetails: readFields(clientDetails),
      generalDetails: readFields(generalDetails),
      taxLabel: label(taxLabel),
      taxAmount: label(taxAmount),
    },
    lineItems: readList(lineItems, 'invoice', MOST_LINE_ITEMS).map(readLineItem),
    client: text(client),
    createdBy: text(createdBy),
  };
  if (JSON.stringify(invoice).length > LONGEST_INVOICE) throw invalid('invoice');
  return invoice;
}

const text = (value: unknown) => readText(value, 'invoice', LONGEST_TEXT);

const label = (value: unknown) => readText(value, 'invoice', LONGEST_LABEL);

function readFields(value: unknown): InvoiceField[] {
  return readList(value, 'invoice', MOST_FIELDS)
    .map(fieldsOf)
    .map((field) => ({
      id: text(field.id),
      title: label(field.title),
      value: text(field.value),
      type: readChoice(field.type, 'invoice', [...clientFieldTypes, ...generalFieldTypes, 'custom']),
      visible: field.visible === true,
    }));
}

function readLineItem(value: unknown): InvoiceLineItem {
  const { id, description, quantity, subtotal, taxable, date } = fieldsOf(value);
  return {
    id: text(id),
    description: text(description),
    quantity: label(quantity),
    subtotal: label(subtotal),
    taxable: taxable === true,
    date: label(date),
  };
}
