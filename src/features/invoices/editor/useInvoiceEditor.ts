/*
 * Keeps the state of the invoice editor and turns what its sections report into changes. One
 * InvoiceEditing object, resumed or created on mount, holds the invoice, and useSyncExternalStore
 * re-renders the hook when that object reports a change. Local state covers just which sections
 * are open as forms and which forms have registered. Settings edits go both to the remembered
 * settings and to the invoice, and edited client details go to the client's record as well. The
 * hook returns the editing object, its current state and the props for the sections.
 */
import { useCallback, useState, useSyncExternalStore } from 'react';
import { PRICE } from '@/domain/invoices/merge';
import { getClientChanges, initInvoiceSettings } from '@/domain/invoices/settings';
import type { Client } from '@/domain/records/client';
import type { Invoice, InvoiceField, InvoiceLineItem, InvoiceSettings } from '@/domain/records/invoice';
import { changedFields } from '@/domain/utils/mergeChanges';
import { generateUid } from '@/domain/utils/ids';
import { timeOfCreation } from '@/services/firebase/serverTime';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getClients } from '@/store/selectors';
import type { OpenForm } from '../fields/EditableFields';
import { editInvoice, type InvoiceEditing } from '../operations/editInvoice';
import type { RememberedSettings } from '../operations/settings';
import type { ManageInvoiceProps } from './ManageInvoice';

export interface InvoiceStart extends RememberedSettings {
  /** Goes on with what is still being stored. */
  unfinished?: InvoiceEditing;
  /** The invoice to open; without one a new one is started. */
  invoiceData?: Invoice;
  /** Of a new invoice. */
  startClient?: Client;
}

type Section = 'clientDetails' | 'yourDetails' | 'generalDetails';

/** Holds the invoice, and answers all that the editor's sections report. */
export function useInvoiceEditor(start: InvoiceStart) {
  const { unfinished, invoiceData, startClient, invoiceSettings, invoiceSettingsUpdated } = start;
  const dispatch = useAppDispatch();
  const clients = useAppSelector(getClients);
  const userId = useAppSelector((state) => getActiveUser(state).id ?? '');
  // The initializer belongs to the mount: other start props on a later render do not replace the
  // editing object, so opening another invoice needs a new mount. An unfinished editing wins over
  // invoiceData, and the second argument of editInvoice is true just when an existing invoice was
  // handed in.
  const [editing] = useState(
    () =>
      unfinished ??
      dispatch(editInvoice(invoiceData ?? startInvoice(invoiceSettings, userId, startClient), Boolean(invoiceData))),
  );
  const { invoice, isStored, problem, clientChanges, review } = useSyncExternalStore(
    editing.subscribe,
    editing.getState,
  );
  // The user's own details start as a form for a new invoice, and for an existing one whose own
  // details are all empty.
  const [editable, setEditable] = useState<Record<Section, boolean>>({
    clientDetails: false,
    yourDetails: !invoiceData || !hasValues(invoiceData.settings.yourDetails),
    generalDetails: false,
  });
  const [forms, setForms] = useState<readonly OpenForm[]>([]);
  // The identity of this callback must stay the same, because EditableFields registers in an
  // effect that depends on it. A new function per render would register again, set state and
  // render again without end. The returned remover finds its form by identity.
  const addForm = useCallback((form: OpenForm) => {
    setForms((held) => [...held, form]);
    return () => setForms((held) => held.filter((other) => other !== form));
  }, []);
  // There is no record while the invoice has no client or the client is not in the store.
  // Otherwise the changes held by the editing lie over the stored record, so the sections see them
  // at once.
  const record = clients[invoice.client];
  const client = record && { ...record, ...clientChanges[record.id] };

  const setOpen = (section: Section, isOpen: boolean) => setEditable((held) => ({ ...held, [section]: isOpen }));
  // The remembered settings receive the settings as rendered plus the change, while the invoice
  // merges the changed keys into whatever settings it holds by then.
  const changeSettings = (changes: Partial<InvoiceSettings>) => {
    invoiceSettingsUpdated(invoice.settings, changes);
    editing.change(({ settings }) => ({ settings: { ...settings, ...changes } }));
  };
  const changeItems = (edit: (items: InvoiceLineItem[]) => InvoiceLineItem[]) =>
    editing.change(({ lineItems = [] }) => ({ lineItems: edit(lineItems) }));

  const saveSection = (section: Section, fields: InvoiceField[]) => {
    changeSettings({ [section]: fields });
    setOpen(section, false);
  };

  const handleClientDetailsSaved = (fields: InvoiceField[]) => {
    // A record without an address takes the invoice's, changed or not: else the invoice could never be mailed.
    const known = invoice.settings.clientDetails.filter(({ type }) => type !== 'email' || client?.email);
    editing.changeClient(getClientChanges(known, fields));
    saveSection('clientDetails', fields);
  };

  // Client and settings go into one change, so the invoice does not hold one client with another's
  // details in between. Picking nobody stores an empty client id and opens the form, as does a
  // client whose details are all empty.
  const handleClientPicked = (picked?: Client) => {
    const settings = initInvoiceSettings(invoice.settings, picked);
    editing.change(() => ({ client: picked?.id ?? '', settings }));
    setOpen('clientDetails', !picked || !hasValues(settings.clientDetails));
  };

  const sections: Omit<ManageInvoiceProps, 'currencyCode'> = {
    invoice,
    isSending: review.state === 'loading',
    addForm,
    clientDetailsEditable: editable.clientDetails,
    yourDetailsEditable: editable.yourDetails,
    generalDetailsEditable: editable.generalDetails,
    onEditClientDetails: invoice.client ? () => setOpen('clientDetails', true) : undefined,
    onEditYourDetails: () => setOpen('yourDetails', true),
    onEditGeneralDetails: () => setOpen('generalDetails', true),
    onClientDetailsSaved: handleClientDetailsSaved,
    onYourDetailsSaved: (fields) => saveSection('yourDetails', fields),
    onGeneralDetailsSaved: (fields) => saveSection('generalDetails', fields),
    onClientPicked: handleClientPicked,
    // A known id means an edit, and what differs between the line as opened and as saved is laid
    // over the current line. If the quantity went from 1 to 2 here while a colleague reworded the
    // description, both stay. An unknown id is appended.
    onSaveLineItem: (saved, opened = saved) =>
      changeItems((items) =>
        items.some(({ id }) => id === saved.id)
          ? // A colleague's change may have arrived under the sheet.
            items.map((item) => (item.id === saved.id ? { ...item, ...changedFields(opened, saved, PRICE) } : item))
          : [...items, saved],
      ),
    onDeleteLineItem: (deleted) => changeItems((items) => items.filter(({ id }) => id !== deleted.id)),
    onLaborHoursLineItemsSaved: (loaded) => changeItems((items) => [...items, ...loaded]),
    onTaxSettingsUpdated: changeSettings,
  };
  return { editing, invoice, isStored, client, problem, review, forms, sections };
}

const startInvoice = (settings: InvoiceSettings, createdBy: string, client?: Client): Invoice => ({
  id: generateUid(),
  settings: initInvoiceSettings(settings, client),
  lineItems: [],
  client: client?.id ?? '',
  createdAt: timeOfCreation(),
  status: 'draft',
  createdBy,
});

/**
 * Just the empty string counts as no value; a single space would count as one.
 */
const hasValues = (fields: readonly InvoiceField[]) => fields.some(({ value }) => value !== '');
