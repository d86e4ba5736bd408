export { InvoiceListItem, InvoicePlaceholder } from './list/InvoiceListItem';
export { InvoiceListItemOptions } from './list/InvoiceListItemOptions';
