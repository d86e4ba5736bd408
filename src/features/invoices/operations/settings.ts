import { getDoc, type Transaction } from 'firebase/firestore';
import { rememberChanges } from '@/domain/invoices/merge';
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
  /** Takes over what was changed in the settings of an invoice, of which only some were saved. */
  invoiceSettingsUpdated: (opened: InvoiceSettings, saved: Partial<InvoiceSettings>) => void;
}

/** Kept for when they cannot be read, and until what was changed here has arrived. */
interface HeldSettings {
  /** As the server was last known to have them. */
  stored: InvoiceSettings;
  /** With what was changed here since. */
  current: InvoiceSettings;
}

const heldSettings = new Map<string, HeldSettings>();
const getHeld = (userId: string): HeldSettings =>
  heldSettings.get(userId) ?? { stored: DEFAULT_INVOICE_SETTINGS, current: DEFAULT_INVOICE_SETTINGS };

/** Never fails. Settings that cannot be read give the defaults, and those must not be written over them. */
export async function openInvoiceSettings(userId: string): Promise<RememberedSettings> {
  try {
    const snapshot = await withTimeLimit(getDoc(invoiceSettingsOf(userId)));
    const stored = snapshot.data();
    // Without a connection the SDK gives what it had read last, which may be older.
    const isOlder = snapshot.metadata.fromCache && heldSettings.has(userId);
    if (stored && !isOlder) heldSettings.set(userId, { stored, current: catchUp(getHeld(userId), stored) });
  } catch {
    if (!heldSettings.has(userId)) {
      return { invoiceSettings: DEFAULT_INVOICE_SETTINGS, invoiceSettingsUpdated: () => {} };
    }
  }
  return {
    invoiceSettings: getHeld(userId).current,
    invoiceSettingsUpdated: (opened, saved) => remember(userId, opened, saved),
  };
}

/** What another device has saved since is newer than a change from here that has not arrived. */
const catchUp = ({ stored, current }: HeldSettings, storedNow: InvoiceSettings): InvoiceSettings => ({
  ...current,
  ...changedFields(stored, storedNow),
});

function remember(userId: string, opened: InvoiceSettings, saved: Partial<InvoiceSettings>): void {
  const { stored, current } = getHeld(userId);
  const changed = rememberChanges(current, opened, saved);
  if (deepEqual(changed, current)) return;
  heldSettings.set(userId, { stored, current: changed });
  // What fails goes out with the next change.
  updateInvoiceSettings(userId, current).catch(() => {});
}

/** What was changed since `before` stands, whatever another device has made of it. */
async function updateInvoiceSettings(userId: string, before: InvoiceSettings): Promise<void> {
  const reference = invoiceSettingsOf(userId);
  const write = async (transaction: Transaction) => {
    const stored = (await transaction.get(reference)).data() ?? DEFAULT_INVOICE_SETTINGS;
    const held = getHeld(userId);
    const written = withoutUndefined({ ...catchUp(held, stored), ...changedFields(before, held.current) });
    transaction.set(reference, written);
    return { written, sent: held.current };
  };
  // Inside the save, so that an answer after its time limit counts too.
  await saveOnline(async () => {
    const { written, sent } = await transact(write);
    const changedSince = changedFields(sent, getHeld(userId).current);
    heldSettings.set(userId, { stored: written, current: { ...written, ...changedSince } });
  });
}
