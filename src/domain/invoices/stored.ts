/*
 * Turns a stored invoice of uncertain shape into one whose lists are arrays of objects and whose
 * listed texts are strings. Wrong or absent values become empty instead of throwing, so code
 * behind it can map lists and call string methods without checks of its own.
 */
import type { Invoice, InvoiceField, InvoiceLineItem, InvoiceSettings } from '../records/invoice';

/** The rules cannot look into lists, and what one member wrote there must not break the screens of the admins. */
export function readStoredInvoice(id: string, stored: Partial<Invoice>): Invoice {
  const settings: Partial<InvoiceSettings> = stored.settings ?? {};
  return {
    id,
    client: text(stored.client),
    createdAt: stored.createdAt ?? 0,
    createdBy: text(stored.createdBy),
    status: stored.status ?? 'draft',
    mailCount: stored.mailCount,
    lineItems: records(stored.lineItems).map(readLineItem),
    settings: {
      yourDetails: records(settings.yourDetails).map(readField),
      clientDetails: records(settings.clientDetails).map(readField),
      generalDetails: records(settings.generalDetails).map(readField),
      taxLabel: text(settings.taxLabel),
      taxAmount: text(settings.taxAmount),
    },
  };
}

const readField = (field: InvoiceField): InvoiceField => ({
  ...field,
  title: text(field.title),
  value: text(field.value),
});

/**
 * The date is optional: a line without one gets none added, and one that is no string becomes "".
 */
const readLineItem = (item: InvoiceLineItem): InvoiceLineItem => ({
  ...item,
  description: text(item.description),
  quantity: text(item.quantity),
  subtotal: text(item.subtotal),
  ...(item.date && { date: text(item.date) }),
});

const text = (value: unknown): string => (typeof value === 'string' ? value : '');

/**
 * Entries such as null or a bare string are dropped, because the readers take fields from each
 * entry.
 */
const records = <Item>(list: Item[] | undefined): Item[] =>
  Array.isArray(list) ? list.filter((item) => typeof item === 'object' && item !== null) : [];
