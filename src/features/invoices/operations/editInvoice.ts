import { getGeneralValue, isDraft } from '@/domain/invoices/fields';
import { withValues } from '@/domain/invoices/settings';
import type { Client } from '@/domain/records/client';
import type { ServerFileResult } from '@/domain/records/file';
import type { Invoice } from '@/domain/records/invoice';
import { generateUid } from '@/domain/utils/ids';
import { addClient } from '@/features/jobs';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getClients, getCompany } from '@/store/selectors';
import { claimInvoiceNumber, downloadInvoice, readInvoice, sendInvoice, updateInvoice } from './invoices';

export interface InvoiceSendState {
  state: 'idle' | 'loading' | 'success' | 'error';
  /** Held as soon as there is one: after a failure it tells that only the storing is left to do. */
  file?: ServerFileResult;
  emailToClient: boolean;
}

interface Editing {
  invoice: Invoice;
  /** The server has a version of it. */
  isStored: boolean;
  /** The latest write of the invoice has failed. */
  unsaved: boolean;
  /** By client: what was typed into the client's lines and is not known to be in the record yet. */
  clientChanges: Readonly<Record<string, Partial<Client>>>;
  review: InvoiceSendState;
}

type Edit = (invoice: Invoice) => Partial<Invoice>;

export type InvoiceEditing = ReturnType<ReturnType<typeof editInvoice>>;

/** An invoice while it is edited. It lives outside of React, because a send goes on when its screen is left. */
export function editInvoice(opened: Invoice) {
  return ((dispatch, getState) => {
    const { pin } = getCompany(getState());
    const listeners = new Set<() => void>();
    let held: Editing = {
      invoice: opened,
      isStored: false,
      unsaved: false,
      clientChanges: {},
      review: { state: 'idle', emailToClient: true },
    };

    /** What has not arrived yet, each with the invoice that it led to. */
    let unsavedEdits: { edit: Edit; result: Invoice }[] = [];
    /** Of the next mail of an invoice that went out before. A second try keeps it, as the first mail may have left. */
    let resendId = generateUid();

    function hold(changes: Partial<Editing>): void {
      held = { ...held, ...changes };
      for (const listener of listeners) listener();
    }
    const setReview = (changes: Partial<InvoiceSendState>) => hold({ review: { ...held.review, ...changes } });

    async function save(invoice = held.invoice): Promise<void> {
      try {
        await dispatch(updateInvoice(invoice, pin));
      } catch (error) {
        if (invoice === held.invoice) hold({ unsaved: true });
        if (isDraft(invoice)) void catchUp(invoice);
        throw error;
      }
      unsavedEdits = unsavedEdits.slice(unsavedEdits.findIndex(({ result }) => result === invoice) + 1);
      hold({ isStored: true, unsaved: held.unsaved && invoice !== held.invoice });
    }
    /** Its failure shows as `unsaved`. */
    const autosave = () => void save().catch(() => {});

    /** A draft that somebody else has sent is refused. The changes made here go into the one that went out. */
    async function catchUp(refused: Invoice): Promise<void> {
      const sent = await readInvoice(refused.id, pin).catch(() => undefined);
      if (!sent || isDraft(sent) || refused !== held.invoice) return;
      const edited = unsavedEdits.reduce((invoice, { edit }) => ({ ...invoice, ...edit(invoice) }), sent);
      // It cannot go to another client any more, and keeps its number.
      const invoiceNumber = getGeneralValue(sent.settings, 'invoiceNumber');
      hold({ invoice: edited.client === sent.client ? withNumber(edited, invoiceNumber) : sent });
      autosave();
    }

    async function saveClient(id: string): Promise<void> {
      const [record, changes] = [getClients(getState())[id], held.clientChanges[id]];
      if (!record || !changes) return;
      // The record may show a write that has not arrived yet, so it cannot tell what is left to write.
      const blank = Object.fromEntries(Object.keys(changes).map((field) => [field, undefined]));
      await addClient(pin, { ...record, ...changes }, { ...record, ...blank });
      const { [id]: latest, ...others } = held.clientChanges;
      if (latest === changes) hold({ clientChanges: others });
    }

    async function issue(): Promise<void> {
      const { invoice, review, clientChanges } = held;
      const email = clientChanges[invoice.client]?.email ?? getClients(getState())[invoice.client]?.email;
      // The server mails only to the address that it finds in the record.
      await saveClient(invoice.client);
      if (isDraft(invoice)) await save();
      const invoiceNumber = isDraft(invoice) ? await claimInvoiceNumber(invoice.id, pin) : undefined;
      const finish = (draft: Invoice): Invoice => ({
        ...withNumber(draft, invoiceNumber),
        status: review.emailToClient ? 'sent' : 'saved',
      });
      const sendId = isDraft(invoice) ? invoice.id : resendId;
      const file = await (review.emailToClient
        ? sendInvoice(finish(invoice), pin, email, getActiveUser(getState()).email, sendId)
        : downloadInvoice(finish(invoice), pin));
      resendId = generateUid();
      // Edits made meanwhile stay, unless they gave it to another client.
      hold({ invoice: finish(held.invoice.client === invoice.client ? held.invoice : invoice) });
      setReview({ file });
    }

    return {
      getState: () => held,
      subscribe(listener: () => void) {
        listeners.add(listener);
        return () => void listeners.delete(listener);
      },

      /** Each change is stored, once there is a client. */
      change(edit: Edit): void {
        const result = { ...held.invoice, ...edit(held.invoice) };
        unsavedEdits.push({ edit, result });
        hold({ invoice: result });
        if (held.invoice.client) autosave();
      },
      saveAgain: autosave,

      /** Writes into the client's record. What fails is tried again before the invoice goes out. */
      changeClient(changes: Partial<Client>): void {
        const id = held.invoice.client;
        if (Object.keys(changes).length === 0) return;
        hold({ clientChanges: { ...held.clientChanges, [id]: { ...held.clientChanges[id], ...changes } } });
        saveClient(id).catch(() => {});
      },

      setEmailToClient: (emailToClient: boolean) => setReview({ emailToClient }),

      /** Sends or saves it with its number. A second try never repeats a mail that went out. */
      async send(): Promise<void> {
        if (held.review.state === 'loading') return;
        setReview({ state: 'loading' });
        try {
          if (!held.review.file) await issue();
          await save();
        } catch {
          return setReview({ state: 'error' });
        }
        setReview({ state: 'success' });
        void trackAmplitude(AmplitudeEvents.add_invoice, { method: held.review.emailToClient ? 'send' : 'save' });
      },

      /** A send that is running goes on, and shows when the review is opened again. */
      closeReview(): void {
        if (held.review.state !== 'loading') setReview({ state: 'idle', file: undefined });
      },
    };
  }) satisfies AppThunk<unknown>;
}

const withNumber = ({ settings, ...rest }: Invoice, invoiceNumber: string | undefined): Invoice => ({
  ...rest,
  settings: { ...settings, generalDetails: withValues(settings.generalDetails, { invoiceNumber }) },
});
