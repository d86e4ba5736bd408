import type { InvoiceSendState } from './operations/editInvoice';

/** Invoices are English in all languages. */
export const describeNews = (news: InvoiceSendState['news']) =>
  `Somebody else has ${news} this invoice in the meantime.`;
