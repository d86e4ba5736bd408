export { InvoiceListItem } from './list/InvoiceListItem';
export { InvoiceListItemOptions } from './list/InvoiceListItemOptions';
