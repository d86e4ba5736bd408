export { listenToClientInvoices } from './listeners/invoices';
export { deleteInvoice } from './operations/invoices';
