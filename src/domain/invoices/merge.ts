import type { Invoice, InvoiceField, InvoiceLineItem, InvoiceSettings } from '../records/invoice';
import { layChanges, type Together } from '../utils/mergeChanges';
import { getGeneralValue, isDraft } from './fields';
import { withValues } from './settings';

/** Of a line item: the price is that of the quantity. */
export const PRICE: Together<InvoiceLineItem> = [['quantity', 'subtotal']];

const LISTS = { lineItems: 'id' };
const SECTIONS = { yourDetails: 'id', clientDetails: 'id', generalDetails: 'id' };

/** Lays what an editor changed since it `opened` an invoice over the one that is stored, on which others may have worked. */
export function mergeInvoice(stored: Invoice, opened: Invoice, edited: Invoice, together: Together = []): Invoice {
  const isIssued = !isDraft(stored);
  // What went out cannot go to another client any more. All that did not come with that client is kept.
  if (isIssued && edited.client !== opened.client && edited.client !== stored.client) {
    const { clientDetails, generalDetails } = opened.settings;
    const settings = { ...edited.settings, clientDetails, generalDetails };
    return mergeInvoice(stored, opened, { ...edited, client: opened.client, settings }, together);
  }

  const merged: Invoice = {
    ...stored,
    ...layChanges({ ...stored }, { ...opened }, { ...edited }, LISTS, together),
  };
  // Nor does somebody's pick count that came while it went out.
  if (!isIssued && !isDraft(edited)) merged.client = edited.client;
  const [now, before, after] = [stored.settings, opened.settings, edited.settings];
  const settings = { ...now, ...layChanges({ ...now }, { ...before }, { ...after }, SECTIONS) };
  // An address belongs to its client as a whole.
  if (edited.client !== stored.client) {
    settings.clientDetails = (merged.client === stored.client ? now : after).clientDetails;
  }
  // Somebody has mailed it while it was saved without a mail.
  if (isDraft(opened) && stored.status === 'sent') merged.status = 'sent';
  if (isIssued && isDraft(edited)) {
    const invoiceNumber = getGeneralValue(now, 'invoiceNumber');
    settings.generalDetails = withValues(settings.generalDetails, { invoiceNumber });
  }
  return { ...merged, settings };
}

/**
 * What the next invoice starts from, once the settings of one were edited. Only what was changed goes over: an old invoice
 * must not bring back a closed account. Its client, dates and number are its own.
 */
export function rememberChanges(
  next: InvoiceSettings,
  opened: InvoiceSettings,
  saved: Partial<InvoiceSettings>,
): InvoiceSettings {
  const edited = { ...opened, ...saved };
  const known = { ...next };
  for (const section of ['yourDetails', 'clientDetails', 'generalDetails'] as const) {
    known[section] = withLineIds(next[section], edited[section]);
  }
  const before = withoutOwnValues(opened);
  // Who has no details yet takes over those that they save, which may be a colleague's.
  if (saved.yourDetails && next.yourDetails.every(({ value }) => value === '')) before.yourDetails = [];
  return { ...next, ...layChanges({ ...known }, { ...before }, { ...withoutOwnValues(edited) }, SECTIONS) };
}

/** Only lines that somebody has added keep their id from one user's invoices to another's. */
const withLineIds = (fields: readonly InvoiceField[], others: readonly InvoiceField[]): InvoiceField[] =>
  fields.map((field) => {
    const same = field.type !== 'custom' && others.find(({ type }) => type === field.type);
    return same ? { ...field, id: same.id } : field;
  });

const withoutOwnValues = (settings: InvoiceSettings): InvoiceSettings => ({
  ...settings,
  clientDetails: settings.clientDetails.map((field) => ({ ...field, value: '' })),
  generalDetails: settings.generalDetails.map((field) => (field.type === 'custom' ? field : { ...field, value: '' })),
});
