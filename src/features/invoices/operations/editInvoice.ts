import { isDraft } from '@/domain/invoices/fields';
import { mergeInvoice } from '@/domain/invoices/merge';
import { withValues } from '@/domain/invoices/settings';
import type { Client } from '@/domain/records/client';
import type { ServerFileResult } from '@/domain/records/file';
import type { Invoice } from '@/domain/records/invoice';
import { isDeletedMeanwhile, isPermissionDenied } from '@/domain/utils/errors';
import { changedFields } from '@/domain/utils/mergeChanges';
import { changeClient } from '@/features/jobs';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { holdPage } from '@/services/device/holdPage';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getClients, getCompany } from '@/store/selectors';
import { claimInvoiceNumber, downloadInvoice, sendInvoice, updateInvoice } from './invoices';

export interface InvoiceSendState {
  state: 'idle' | 'loading' | 'success' | 'error';
  /** Held as soon as there is one: after a failure it tells that only the storing is left to do. */
  file?: ServerFileResult;
  emailToClient: boolean;
  /** To which it is being mailed, or was. */
  email?: string;
  /** Why it has failed. */
  error?: unknown;
  /** What somebody else did with the invoice since it was last asked about. */
  news?: 'changed' | 'sent';
  /** The user has changed the invoice since this send began. */
  isEdited?: boolean;
}

interface Editing {
  invoice: Invoice;
  /** The server has a version of it. */
  isStored: boolean;
  /** Why the latest changes are not stored. */
  problem?: 'failed' | 'deleted';
  /** By client: what was typed into the client's lines and is not known to be in the record yet. */
  clientChanges: Readonly<Record<string, Partial<Client>>>;
  review: InvoiceSendState;
}

export type InvoiceEditing = ReturnType<ReturnType<typeof editInvoice>>;

/** By account and id: those of which the server lacks something. */
const unfinished = new Map<string, InvoiceEditing>();

function noteUnfinished(key: string, editing: InvoiceEditing | undefined): void {
  if (editing) unfinished.set(key, editing);
  else unfinished.delete(key);
  // A page that closes now would leave one unsaved, or mailed and still a draft.
  holdPage(unfinished, unfinished.size > 0);
}

/** Whoever opens such an invoice again goes on with it here: the lists do not have the last changes. */
export const findUnfinished = (userId: string | null, id: string): InvoiceEditing | undefined =>
  unfinished.get(`${userId}/${id}`);

/**
 * Whoever has left an invoice would not hear that its last changes are missing, so these are tried again for a minute. Later
 * they could take the place of what somebody else has entered since.
 */
const AGAIN = { afterMs: 5000, withinMs: 60_000 };

/** An invoice while it is edited. It lives outside of React, because a send goes on when its screen is left. */
export function editInvoice(opened: Invoice, isStored = false) {
  return ((dispatch, getState) => {
    const { pin } = getCompany(getState());
    const getUserId = () => getActiveUser(getState()).id;
    const userId = getUserId();
    const listeners = new Set<() => void>();
    let held: Editing = {
      invoice: opened,
      isStored,
      clientChanges: {},
      review: { state: 'idle', emailToClient: true },
    };

    /** As it was stored last. */
    let known = { ...opened };
    let writing: Promise<Invoice> = Promise.resolve(opened);
    let waiting: Promise<Invoice> | undefined;
    /** By client: the record as it was when its unsaved changes began. All tries name the same one. */
    const openedClients = new Map<string, Client>();
    /** What has gone out and is yet to be stored as such. */
    let issued: { invoice: Invoice; file: ServerFileResult; emailToClient: boolean; email?: string } | undefined;

    let tasks = 0;
    async function finish<Result>(task: Promise<Result>): Promise<Result> {
      tasks++;
      noteUnfinished(`${userId}/${opened.id}`, editing);
      try {
        return await task;
      } finally {
        tasks--;
        settle();
      }
    }
    let lastChange = Date.now();
    let again: ReturnType<typeof setTimeout> | undefined;
    const settle = () => {
      if (tasks === 0 && !again) noteUnfinished(`${userId}/${opened.id}`, undefined);
    };

    function hold(changes: Partial<Editing>): void {
      held = { ...held, ...changes };
      for (const listener of listeners) listener();
    }
    const setReview = (changes: Partial<InvoiceSendState>) => hold({ review: { ...held.review, ...changes } });

    /**
     * Stores all changes, takes over those of others, and answers with what is stored then. What changes during one write
     * goes into the next.
     */
    function save(): Promise<Invoice> {
      waiting ??= finish(
        writing
          .catch(() => {})
          .then(() => {
            waiting = undefined;
            // The client may have been taken away since.
            writing = known.client && !held.invoice.client ? Promise.resolve(known) : write(held.invoice);
            return writing;
          }),
      );
      return waiting;
    }
    /** Its failure shows as the `problem`. */
    const autosave = () => void save().catch(() => {});
    const saveAgain = () => {
      again = undefined;
      const isLate = Date.now() - lastChange > AGAIN.withinMs;
      if (held.problem === 'failed' && held.invoice.client && getUserId() === userId && !isLate) autosave();
      else settle();
    };

    async function write(edited: Invoice): Promise<Invoice> {
      try {
        // It is mailed to the address in the client's record, also when it is sent after its editor was left.
        await saveClient(edited.client).catch((error) => isDeletedMeanwhile(error) || Promise.reject(error));
        const stored = await dispatch(updateInvoice(edited, { opened: known, isNew: !held.isStored, pin }));
        known = stored;
        // Lists that nobody else has changed stay the same ones, and with them the forms that are open on them.
        hold({ invoice: mergeInvoice(held.invoice, edited, stored), isStored: true, problem: undefined });
        // What somebody else adds while it is mailed is missing from the mail, and from what was asked about before a failure.
        const isAmended = ['loading', 'error'].includes(held.review.state) && differ(edited, stored);
        const news = findNews(edited, stored) ?? (isAmended ? 'changed' : undefined);
        if (news) setReview({ news });
        // It had gone out already.
        if (held.review.state === 'error' && issued) {
          issued = undefined;
          setReview({ state: 'success' });
        }
        return stored;
      } catch (error) {
        hold({ problem: isDeletedMeanwhile(error) ? 'deleted' : 'failed' });
        clearTimeout(again);
        again = isPermissionDenied(error) ? undefined : setTimeout(saveAgain, AGAIN.afterMs);
        throw error;
      }
    }

    async function saveClient(id: string): Promise<void> {
      const changes = held.clientChanges[id];
      const known = getClients(getState())[id];
      const opened = openedClients.get(id) ?? (known && { ...known });
      if (!opened || !changes) return;
      openedClients.set(id, opened);
      await changeClient(pin, changes, opened, known?.deleted);
      openedClients.delete(id);
      const { [id]: latest = {}, ...others } = held.clientChanges;
      // What was typed meanwhile is left. Nothing is when the mail has had it stored.
      const left = Object.entries(latest).filter(([field, value]) => value !== changes[field as keyof Client]);
      hold({ clientChanges: left.length > 0 ? { ...others, [id]: Object.fromEntries(left) } : others });
    }

    const emailOf = (client: string) => held.clientChanges[client]?.email ?? getClients(getState())[client]?.email;

    async function issue(invoice: Invoice): Promise<void> {
      const { review } = held;
      const { email } = review;
      const mailCount = countMails(invoice);
      // The server mails only to the address that it finds in the record.
      await saveClient(invoice.client);
      const invoiceNumber = isDraft(invoice) ? await claimInvoiceNumber(invoice.id, pin, invoice.client) : undefined;
      const asIssued = (draft: Invoice): Invoice => ({
        ...withNumber(draft, invoiceNumber),
        status: review.emailToClient ? 'sent' : 'saved',
        // Without a mail it stays as it is: somebody else may be mailing it.
        ...(review.emailToClient && { mailCount: mailCount + 1 }),
      });
      const file = await (review.emailToClient
        ? sendInvoice(asIssued(invoice), pin, email, getActiveUser(getState()).email, `${invoice.id}-${mailCount}`)
        : downloadInvoice(asIssued(invoice), pin));
      lastChange = Date.now();
      issued = { invoice: asIssued(invoice), file, emailToClient: review.emailToClient, email };
      // Edits made meanwhile stay, but it has gone to this client, whoever picked another one.
      const { client } = invoice;
      const { clientDetails } = (held.invoice.client === client ? held.invoice : invoice).settings;
      hold({ invoice: asIssued({ ...held.invoice, client, settings: { ...held.invoice.settings, clientDetails } }) });
      setReview({ file });
    }

    /** Sends or saves it with its number, exactly as it was asked about. A second try never repeats a mail that went out. */
    async function send(): Promise<void> {
      const { invoice: asked, review } = held;
      if (review.state === 'loading') return;
      // Nobody was asked about what it has become.
      if (review.state === 'error' && (review.isEdited || review.news)) return setReview({ state: 'idle' });
      const email = emailOf(asked.client);
      const isIssued =
        issued?.emailToClient === review.emailToClient && issued.email === email && !differ(issued.invoice, asked);
      const file = isIssued ? issued?.file : undefined;
      setReview({ state: 'loading', email, file, news: undefined, isEdited: false });
      try {
        if (!isIssued) {
          issued = undefined;
          await save();
          if (held.review.news) return setReview({ state: 'idle' });
          await issue(asked);
        }
        await save();
        issued = undefined;
      } catch (error) {
        return setReview({ state: 'error', error });
      }
      setReview({ state: 'success' });
      void trackAmplitude(AmplitudeEvents.add_invoice, { method: held.review.emailToClient ? 'send' : 'save' });
    }

    const editing = {
      getState: () => held,
      subscribe(listener: () => void) {
        listeners.add(listener);
        return () => void listeners.delete(listener);
      },

      /** Each change is stored, once there is a client. */
      change(edit: (invoice: Invoice) => Partial<Invoice>): void {
        const { invoice, review } = held;
        const edited = { ...invoice, ...edit(invoice) };
        const isSending = review.state === 'loading';
        // What is going out cannot go to another client any more.
        if (isSending && edited.client !== invoice.client) return;
        hold({ invoice: edited });
        lastChange = Date.now();
        // How the last send has ended no longer tells of what is on show.
        if (differ(invoice, edited)) setReview(isSending ? { isEdited: true } : { state: 'idle', file: undefined });
        if (held.invoice.client) autosave();
      },
      save,
      saveAgain: autosave,

      /** Writes into the client's record. */
      changeClient(changes: Partial<Client>): void {
        const id = held.invoice.client;
        if (Object.keys(changes).length === 0) return;
        const known = getClients(getState())[id];
        if (known && !openedClients.has(id)) openedClients.set(id, { ...known });
        hold({ clientChanges: { ...held.clientChanges, [id]: { ...held.clientChanges[id], ...changes } } });
        autosave();
      },

      setEmailToClient: (emailToClient: boolean) => setReview({ emailToClient }),

      send: () => finish(send()),

      /** A send that is running goes on, and shows when the review is opened again. */
      closeReview(): void {
        if (held.review.state !== 'loading') setReview({ state: 'idle', file: undefined, news: undefined });
      },
    };
    return editing;
  }) satisfies AppThunk<unknown>;
}

const differ = (one: Invoice, other: Invoice) => Object.keys(changedFields(one, other)).length > 0;

/** Whether somebody else has issued an invoice since it was as it is `held`. */
function findNews(held: Invoice, stored: Invoice): InvoiceSendState['news'] {
  if (countMails(stored) > countMails(held)) return 'sent';
  return isDraft(held) && !isDraft(stored) ? 'changed' : undefined;
}

const countMails = ({ mailCount = 0 }: Invoice) => mailCount;

const withNumber = ({ settings, ...rest }: Invoice, invoiceNumber: string | undefined): Invoice => ({
  ...rest,
  settings: { ...settings, generalDetails: withValues(settings.generalDetails, { invoiceNumber }) },
});
