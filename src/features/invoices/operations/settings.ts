import { getDoc } from 'firebase/firestore';
import { DEFAULT_INVOICE_SETTINGS } from '@/domain/invoices/settings';
import type { InvoiceSettings } from '@/domain/records/invoice';
import { deepEqual } from '@/domain/utils/collections';
import { withoutUndefined } from '@/domain/utils/mergeChanges';
import { writeDocuments } from '@/services/server/saveDocument';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { invoiceSettingsOf } from '../references';

/** What a user's next invoice starts from. */
export interface RememberedSettings {
  /** As they were when they were opened. */
  invoiceSettings: InvoiceSettings;
  invoiceSettingsUpdated: (changes: Partial<InvoiceSettings>) => void;
}

const invoiceSettingsCache = new Map<string, InvoiceSettings>();

/** Never fails. Settings that cannot be read give the defaults, and those must not be written over them. */
export async function openInvoiceSettings(userId: string): Promise<RememberedSettings> {
  try {
    const stored = invoiceSettingsCache.get(userId) ?? (await loadInvoiceSettings(userId));
    if (stored) invoiceSettingsCache.set(userId, stored);
    return {
      invoiceSettings: stored ?? DEFAULT_INVOICE_SETTINGS,
      invoiceSettingsUpdated: (changes) => remember(userId, changes),
    };
  } catch {
    return { invoiceSettings: DEFAULT_INVOICE_SETTINGS, invoiceSettingsUpdated: () => {} };
  }
}

function remember(userId: string, changes: Partial<InvoiceSettings>): void {
  const held = invoiceSettingsCache.get(userId) ?? DEFAULT_INVOICE_SETTINGS;
  const settings = { ...held, ...changes };
  if (deepEqual(settings, held)) return;
  invoiceSettingsCache.set(userId, settings);
  // The next change writes them all again.
  updateInvoiceSettings(userId, settings).catch(() => {});
}

async function loadInvoiceSettings(userId: string): Promise<InvoiceSettings | undefined> {
  return (await withTimeLimit(getDoc(invoiceSettingsOf(userId)))).data();
}

function updateInvoiceSettings(userId: string, settings: InvoiceSettings): Promise<void> {
  return writeDocuments((transaction) => transaction.set(invoiceSettingsOf(userId), withoutUndefined(settings)));
}
