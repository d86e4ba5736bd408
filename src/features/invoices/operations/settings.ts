import { getDoc } from 'firebase/firestore';
import { DEFAULT_INVOICE_SETTINGS } from '@/domain/invoices/settings';
import type { InvoiceSettings } from '@/domain/records/invoice';
import { deepEqual } from '@/domain/utils/collections';
import { changedFields, withoutUndefined } from '@/domain/utils/mergeChanges';
import { saveOnline } from '@/services/server/saveOnline';
import { transact } from '@/services/server/transact';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { invoiceSettingsOf } from '../references';

/** What a user's next invoice starts from. */
export interface RememberedSettings {
  /** As they were when they were opened. */
  invoiceSettings: InvoiceSettings;
  invoiceSettingsUpdated: (changes: Partial<InvoiceSettings>) => void;
}

/** As they were last known, for when they cannot be read. */
const invoiceSettingsCache = new Map<string, InvoiceSettings>();
/** What was changed here and has not arrived yet. */
const unsavedChanges = new Map<string, Partial<InvoiceSettings>>();

/** Never fails. Settings that cannot be read give the defaults, and those must not be written over them. */
export async function openInvoiceSettings(userId: string): Promise<RememberedSettings> {
  try {
    const snapshot = await withTimeLimit(getDoc(invoiceSettingsOf(userId)));
    const stored = snapshot.data();
    // Without a connection the SDK gives what it had read last, which knows nothing of the changes made here since.
    const isOlder = snapshot.metadata.fromCache && invoiceSettingsCache.has(userId);
    if (stored && !isOlder) invoiceSettingsCache.set(userId, { ...stored, ...unsavedChanges.get(userId) });
  } catch {
    if (!invoiceSettingsCache.has(userId)) {
      return { invoiceSettings: DEFAULT_INVOICE_SETTINGS, invoiceSettingsUpdated: () => {} };
    }
  }
  return {
    invoiceSettings: invoiceSettingsCache.get(userId) ?? DEFAULT_INVOICE_SETTINGS,
    invoiceSettingsUpdated: (changes) => remember(userId, changes),
  };
}

function remember(userId: string, changes: Partial<InvoiceSettings>): void {
  const held = invoiceSettingsCache.get(userId) ?? DEFAULT_INVOICE_SETTINGS;
  const settings = { ...held, ...changes };
  if (deepEqual(settings, held)) return;
  invoiceSettingsCache.set(userId, settings);
  const unsaved = { ...unsavedChanges.get(userId), ...changedFields(held, settings) };
  unsavedChanges.set(userId, unsaved);
  const forget = () => unsavedChanges.get(userId) === unsaved && unsavedChanges.delete(userId);
  // What fails goes out with the next change.
  updateInvoiceSettings(userId).then(forget, () => {});
}

/** Another device may have changed the rest meanwhile. */
async function updateInvoiceSettings(userId: string): Promise<void> {
  const reference = invoiceSettingsOf(userId);
  await saveOnline(() =>
    transact(async (transaction) => {
      const stored = (await transaction.get(reference)).data() ?? DEFAULT_INVOICE_SETTINGS;
      transaction.set(reference, withoutUndefined({ ...stored, ...unsavedChanges.get(userId) }));
    }),
  );
}
