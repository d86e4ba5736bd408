import { createSelector } from 'reselect';
import { getInvoices } from './getters';

/** Newest first. */
export const selectInvoiceList = createSelector([getInvoices], (invoices) =>
  [...invoices.values()].sort((a, b) => b.createdAt - a.createdAt),
);
