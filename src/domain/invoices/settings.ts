import { dayjs, toDay } from '../dates/dates';
import type { Client } from '../records/client';
import type { ClientInvoiceFieldType, InvoiceField, InvoiceFieldType, InvoiceSettings } from '../records/invoice';
import { generateUid } from '../utils/ids';
import { clientFieldTypes, generalFieldTypes, getFieldTitle, invoiceNumberFromClientId } from './fields';

/** Invoices hold their dates as English text: "Jan 5, 2024". */
const DATE_FORMAT = 'MMM D, YYYY';

const addressFields = clientFieldTypes.map(emptyField);

/** What a user's first invoice starts from. */
export const DEFAULT_INVOICE_SETTINGS: InvoiceSettings = {
  yourDetails: addressFields,
  clientDetails: addressFields,
  generalDetails: generalFieldTypes.map(emptyField),
  taxLabel: '',
  taxAmount: '',
};

export const formatInvoiceDate = (date: number | string): string => dayjs(date).format(DATE_FORMAT);

/** The day that such a text names, whatever the app's language. */
export function readInvoiceDate(text: string): string | undefined {
  const date = dayjs(text, DATE_FORMAT);
  return date.isValid() ? toDay(date) : undefined;
}

/** The settings of a draft that is begun now, for this client. */
export function initInvoiceSettings(settings: InvoiceSettings, client?: Client, now = Date.now()): InvoiceSettings {
  return {
    ...settings,
    clientDetails: client ? clientDetailsFromClient(settings.clientDetails, client) : settings.clientDetails,
    generalDetails: withValues(settings.generalDetails, {
      invoiceDate: formatInvoiceDate(now),
      dueDate: formatInvoiceDate(dayjs(now).add(1, 'week').valueOf()),
      invoiceNumber: invoiceNumberFromClientId(client?.id ?? 'EXNUM123'),
    }),
  };
}

/** Fills the lines of the given types. */
export function withValues(
  fields: readonly InvoiceField[],
  values: Partial<Record<InvoiceFieldType, string>>,
): InvoiceField[] {
  return fields.map((field) => ({ ...field, value: values[field.type] ?? field.value }));
}

/** What the user has changed in an invoice's client lines. The others may be older than the client's record. */
export function getClientChanges(opened: readonly InvoiceField[], saved: readonly InvoiceField[]): Partial<Client> {
  const changes: Partial<Client> = {};
  for (const { id, type, value } of saved) {
    if (isClientField(type) && value !== opened.find((field) => field.id === id)?.value) changes[type] = value;
  }
  return changes;
}

function clientDetailsFromClient(fields: readonly InvoiceField[], client: Client): InvoiceField[] {
  return fields.map((field) => ({ ...field, value: (isClientField(field.type) && client[field.type]) || '' }));
}

function isClientField(type: InvoiceFieldType): type is ClientInvoiceFieldType {
  return clientFieldTypes.some((one) => one === type);
}

function emptyField(type: Exclude<InvoiceFieldType, 'custom'>): InvoiceField {
  return { id: generateUid(), title: getFieldTitle(type), value: '', type, visible: true };
}
