export interface Invoice {
  id: string;
  settings: InvoiceSettings;
  lineItems?: InvoiceLineItem[];
  /** Id of the `Client`, "" while none is chosen. */
  client: string;
  createdAt: number;
  status: InvoiceStatus;
  createdBy: string;
  /** How often it was mailed. Two who send it at once name the same mail by it, and only one goes out. */
  mailCount?: number;
}

export type InvoiceStatus = 'draft' | 'saved' | 'sent';

/** An invoice's layout and values; also kept per user as the start of the next invoice. */
export interface InvoiceSettings {
  yourDetails: InvoiceField[];
  clientDetails: InvoiceField[];
  generalDetails: InvoiceField[];
  /** "" for none. */
  taxLabel: string;
  /** Percent as decimal text, "" for none. */
  taxAmount: string;
}

/** One detail line; printed when it is visible and has a value. */
export interface InvoiceField {
  id: string;
  title: string;
  value: string;
  type: InvoiceFieldType;
  visible: boolean;
}

/** Also the names of the `Client` fields that the lines are filled from. */
export type ClientInvoiceFieldType =
  | 'businessName'
  | 'name'
  | 'address1'
  | 'address2'
  | 'postalCode'
  | 'state'
  | 'country'
  | 'phoneNumber'
  | 'email';

export type GeneralInvoiceFieldType = 'invoiceDate' | 'invoiceNumber' | 'dueDate';

export type InvoiceFieldType = ClientInvoiceFieldType | GeneralInvoiceFieldType | 'custom';

export interface InvoiceLineItem {
  id: string;
  description: string;
  /** Free text, never computed with. */
  quantity: string;
  /** Decimal text; the only member that enters the totals. */
  subtotal: string;
  taxable: boolean;
  /** The date range of labour hours, as text. */
  date?: string;
}

/** Unrounded amounts in the company's currency. */
export interface InvoiceTotals {
  subtotal: number;
  tax: number;
  total: number;
}
