import type {
  ClientInvoiceFieldType,
  GeneralInvoiceFieldType,
  Invoice,
  InvoiceField,
  InvoiceSettings,
} from '../records/invoice';

/** Settings of invoices are kept from one to the next: a line that is added here reaches only people who have never invoiced. */
export const clientFieldTypes: readonly ClientInvoiceFieldType[] = [
  'businessName',
  'name',
  'address1',
  'address2',
  'postalCode',
  'state',
  'country',
  'phoneNumber',
  'email',
];

/** The same holds for these. */
export const generalFieldTypes: readonly GeneralInvoiceFieldType[] = ['invoiceDate', 'invoiceNumber', 'dueDate'];

const FIELD_TITLES: Record<ClientInvoiceFieldType | GeneralInvoiceFieldType, string> = {
  businessName: 'Company name',
  name: 'Name',
  address1: 'Address line 1',
  address2: 'Address line 2',
  postalCode: 'Postal code',
  state: 'State',
  country: 'Country',
  phoneNumber: 'Phone number',
  email: 'Email',
  invoiceDate: 'Invoice date',
  invoiceNumber: 'Invoice number',
  dueDate: 'Due date',
};

/** The title with which a line starts. Invoices are English in every language. */
export function getFieldTitle(type: ClientInvoiceFieldType | GeneralInvoiceFieldType): string {
  return FIELD_TITLES[type];
}

/** The lines that stand on the invoice. */
export function getPrintedFields(fields: readonly InvoiceField[]): InvoiceField[] {
  return fields.filter(({ visible, value }) => visible && value !== '');
}

const REGION: readonly string[] = ['postalCode', 'state', 'country'];

/** The lines of an address as it is printed: postal code, state and country share one. */
export function getAddressLines(fields: readonly InvoiceField[]): string[] {
  const lines: string[] = [];
  let wasRegion = false;
  for (const { type, value } of getPrintedFields(fields)) {
    const isRegion = REGION.includes(type);
    if (isRegion && wasRegion) lines.push(`${lines.pop()}, ${value}`);
    else lines.push(value);
    wasRegion = isRegion;
  }
  return lines;
}

/** An invoice's number or one of its dates; "" without such a line. */
export function getGeneralValue({ generalDetails }: InvoiceSettings, type: GeneralInvoiceFieldType): string {
  return generalDetails.find((field) => field.type === type)?.value ?? '';
}

/** Whether it still waits for its number. Only then may it go to another client. */
export function isDraft({ status, settings }: Invoice): boolean {
  return status === 'draft' || getGeneralValue(settings, 'invoiceNumber').includes('DRAFT');
}

/** `count` is how many invoices the client has had before; a draft has none. */
export function invoiceNumberFromClientId(clientId: string, count?: number): string {
  const suffix = count === undefined ? 'DRAFT' : String(count + 1).padStart(4, '0');
  return `${clientId.slice(0, 8).toUpperCase()}-${suffix}`;
}
