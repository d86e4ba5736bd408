import type { Invoice } from '../records/invoice';
import { layChanges } from '../utils/mergeChanges';
import { getGeneralValue, isDraft } from './fields';
import { withValues } from './settings';

const LISTS = { lineItems: 'id' };
const SECTIONS = { yourDetails: 'id', clientDetails: 'id', generalDetails: 'id' };

/** Lays what an editor changed since it `opened` an invoice over the one that is stored, on which others may have worked. */
export function mergeInvoice(stored: Invoice, opened: Invoice, edited: Invoice): Invoice {
  const isIssued = !isDraft(stored);
  // What went out cannot go to another client any more.
  if (isIssued && edited.client !== opened.client && edited.client !== stored.client) return stored;

  const merged: Invoice = {
    ...stored,
    ...layChanges({ ...stored }, { ...opened }, { ...edited }, LISTS),
  };
  const [now, before, after] = [stored.settings, opened.settings, edited.settings];
  const settings = { ...now, ...layChanges({ ...now }, { ...before }, { ...after }, SECTIONS) };
  // An address belongs to its client as a whole.
  if (edited.client !== stored.client) {
    settings.clientDetails = (merged.client === stored.client ? now : after).clientDetails;
  }
  if (isIssued && isDraft(edited)) {
    const invoiceNumber = getGeneralValue(now, 'invoiceNumber');
    settings.generalDetails = withValues(settings.generalDetails, { invoiceNumber });
  }
  return { ...merged, settings };
}
