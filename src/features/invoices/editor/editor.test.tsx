/*
 * Exercises the invoice editor from its parts up to the whole screen: the preview, the review box,
 * the line item sheet, the editing hook and the open forms. The parts are rendered with hand-made
 * props and stubs that hold only what the case touches, while the hook and the screen run on a
 * real store. Texts and buttons are found by their English names, so the one test that switches to
 * German has to switch back before the next begins.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, renderHook, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { vi } from 'vitest';
import { AlertContext, type ShowAlert } from '@/components/dialogs/alert';
import { renderInScreen } from '@/components/renderInScreen';
import { DEFAULT_INVOICE_SETTINGS, initInvoiceSettings, withValues } from '@/domain/invoices/settings';
import type { Invoice } from '@/domain/records/invoice';
import { createNewClient } from '@/features/jobs/clients/clientForm';
import { initTranslations } from '@/i18n';
import de from '@/i18n/tables/de.json';
import en from '@/i18n/tables/en.json';
import { createStore } from '@/store/createStore';
import type { OpenForm } from '../fields/EditableFields';
import { LineItemEditModal } from '../lineItems/LineItemEditModal';
import { findUnfinished, type InvoiceEditing, type InvoiceSendState } from '../operations/editInvoice';
import { CreateInvoice } from './CreateInvoice';
import { InvoicePreview } from './InvoicePreview';
import { ManageInvoice, type ManageInvoiceProps } from './ManageInvoice';
import { ReviewInvoiceModal } from './ReviewInvoiceModal';
import { useInvoiceEditor } from './useInvoiceEditor';

const Stack = createNativeStackNavigator();

/**
 * Only the price varies. It is a string as in the record, so '' stands for a line without a price.
 * The id `first` is what the test of an unfinished change looks up.
 */
const invoiceFor = (subtotal: string): Invoice => ({
  id: 'first',
  client: 'ruth',
  settings: DEFAULT_INVOICE_SETTINGS,
  lineItems: [{ id: 'labor', description: 'General labor', quantity: '2h', subtotal, taxable: false }],
  createdAt: 1,
  createdBy: 'ann',
  status: 'draft',
});

test('the preview has the words and numbers of the mail on a German device too', async () => {
  const { NumberFormat } = Intl;
  // A plain function, since it is called with `new`, which an arrow function does not allow. The
  // default applies only where no locale is given, so code that names its locale is unaffected and
  // code that relies on the device gets German.
  vi.spyOn(Intl, 'NumberFormat').mockImplementation(function (locale = 'de-DE', options) {
    return new NumberFormat(locale, options);
  });
  await initTranslations({ en, de }, 'de');
  renderInScreen(<InvoicePreview invoice={invoiceFor('1200')} currencyCode="EUR" />);
  expect(screen.getByText('Invoice')).toBeTruthy();
  // The same amount stands in the line, in the subtotal and in the amount due. German formatting
  // would have swapped the comma and the point.
  expect(screen.getAllByText('€1,200.00')).toHaveLength(3);
  // The language is shared by the whole module, and the tests below look for English words.
  await initTranslations({ en }, 'en');
  vi.restoreAllMocks();
});

// An email of null means that mail is turned off. The second row has both a good address and no
// price, and the third shows that the price is asked for even when nothing is mailed. The blank
// address in the fourth counts as none.
test.each([
  ['1200', 'ruth@clients.test', 'Send invoice for $1,200.00 to client?', true],
  ['', 'ruth@clients.test', 'Enter a subtotal for "General labor" before sending this invoice.', false],
  ['', null, 'Enter a subtotal for "General labor" before saving this invoice.', false],
  ['1200', ' ', 'Enter an email for your client before sending this invoice.', false],
  ['1200', 'ruth@clients', '"ruth@clients" is not an email address. Correct it before sending this invoice.', false],
])('labour for "%s", mailed to %j, is answered with %j', (subtotal, email, text, isReady) => {
  const emailToClient = email !== null;
  renderInScreen(
    <ReviewInvoiceModal
      visible
      invoice={invoiceFor(subtotal)}
      client={{ ...createNewClient(), email: email ?? '' }}
      review={{ state: 'idle', emailToClient }}
      isDeleted={false}
      editing={{ send: vi.fn(), closeReview: vi.fn() } as Partial<InvoiceEditing> as InvoiceEditing}
      onRequestClose={() => {}}
    />,
  );
  expect(screen.getByText(text)).toBeTruthy();
  const confirm = screen.getByRole('button', { name: emailToClient ? 'Send invoice' : 'Save invoice' });
  // An enabled button may lack the attribute altogether, so anything but 'true' counts as ready.
  expect(confirm.getAttribute('aria-disabled') !== 'true').toBe(isReady);
});

const CHANGED = 'Somebody else has changed this invoice in the meantime.';

// The outcome is laid over an idle review with mail chosen. No row has a file, which is why the
// plain failure speaks of sending. The empty message in the last row means that no alert is
// expected.
test.each<[string, Partial<InvoiceSendState>, string]>([
  ['fails to go out', { state: 'error' }, 'There was a problem sending your invoice.'],
  [
    'waits for a verified address',
    { state: 'error', error: new Error('email-not-verified') },
    expect.stringMatching(/^Your invoice has not been sent yet. .*press "Review invoice"/),
  ],
  ['is held back by a change', { state: 'idle', news: 'changed' }, `${CHANGED} Yours was not sent: review it again.`],
  ['lacks a change', { state: 'success', isEdited: true }, 'What you have changed since is not in it yet.'],
  ['goes out', { state: 'success' }, ''],
])('an invoice that %s says so where its review is closed', async (_, outcome, message) => {
  // Each outcome is tried with the box left open and with it closed, because only the closed one
  // may raise an alert.
  for (const isOpen of [true, false]) {
    const alert = vi.fn<ShowAlert>();
    // Replaced as soon as `send` is called. Holding the promise open this way lets the box be
    // closed while the sending is still under way.
    let end = () => {};
    const editing = {
      send: () => new Promise<void>((done) => (end = done)),
      closeReview: vi.fn(),
      // This is what the box reads after the wait. The `review` prop below stays idle, so that the
      // button to send is on screen and the alert can only come from here.
      getState: () => ({
        invoice: invoiceFor('1200'),
        isStored: true,
        clientChanges: {},
        review: { state: 'idle', emailToClient: true, ...outcome },
      }),
    } as Partial<InvoiceEditing> as InvoiceEditing;
    const review = (visible: boolean) => (
      <AlertContext value={{ alert }}>
        <ReviewInvoiceModal
          {...{ visible, editing }}
          invoice={invoiceFor('1200')}
          client={{ ...createNewClient(), email: 'ruth@clients.test' }}
          review={{ state: 'idle', emailToClient: true }}
          isDeleted={false}
          onRequestClose={() => {}}
        />
      </AlertContext>
    );
    const { rerender, unmount } = renderInScreen(review(true));
    fireEvent.click(screen.getByRole('button', { name: 'Send invoice' }));
    // Closed before the promise ends. The other way round the box would count as open and say
    // nothing.
    rerender(review(isOpen));
    await act(async () => end());
    // The second argument of an alert is its text; the title before it is not compared.
    expect(alert.mock.calls.map(([, told]) => told)).toEqual(isOpen || !message ? [] : [message]);
    // Otherwise the second round would find two buttons of the same name.
    unmount();
  }
});

// Confirms without typing, so the rounding happens on saving: 0.125 goes in and '0.13' comes out,
// still as text.
test('a subtotal is kept in whole cents, so that the printed lines add up', () => {
  const onSave = vi.fn();
  const lineItem = invoiceFor('0.125').lineItems?.[0];
  const sheet = { visible: true, onRequestClose: () => {}, onDelete: () => {} };
  renderInScreen(<LineItemEditModal {...sheet} lineItem={lineItem} currencyCode="USD" onSave={onSave} />);
  fireEvent.click(screen.getByRole('button', { name: 'Confirm' }));
  expect(onSave).toHaveBeenCalledWith({ ...lineItem, subtotal: '0.13' });
});

const openEditor = (subtotal: string, unfinished?: InvoiceEditing) => {
  const wrapper = ({ children }: { children: ReactNode }) => <Provider store={createStore()}>{children}</Provider>;
  // Built once, outside the hook, so that each render gets the same objects. Every opening has a
  // store of its own, so a second editor learns of an earlier change only through `unfinished`.
  const start = {
    unfinished,
    invoiceData: invoiceFor(subtotal),
    invoiceSettings: DEFAULT_INVOICE_SETTINGS,
    invoiceSettingsUpdated: vi.fn(),
  };
  return renderHook(() => useInvoiceEditor(start), { wrapper });
};

test('an invoice that is left and opened again at once shows the change that is still being stored', () => {
  const { result, unmount } = openEditor('500');
  act(() => result.current.editing.change(() => ({ lineItems: [] })));
  unmount();
  // The second editor is given the old invoice with its line again. The empty list can therefore
  // only come from the unfinished change, which has to win over it.
  expect(openEditor('500', findUnfinished(null, 'first')).result.current.invoice.lineItems).toEqual([]);
});

// The sheet hands back both the edited line and the line as it was opened. Comparing the two shows
// that only the description was touched, so the price of 650 that came in between is kept.
test("a colleague's price that arrives while a line is open stays when only the text is changed", () => {
  const { result } = openEditor('500');
  const [opened] = result.current.invoice.lineItems ?? [];
  act(() => {
    result.current.editing.change(() => ({ lineItems: invoiceFor('650').lineItems }));
    if (opened) result.current.sections.onSaveLineItem({ ...opened, description: 'Roof' }, opened);
  });
  expect(result.current.invoice.lineItems).toMatchObject([{ description: 'Roof', subtotal: '650' }]);
});

// Here the quantity was touched. The 500 was entered in view of it, so the line is saved with its
// own price and the 650 does not replace it.
test("a colleague's price that arrives while a line is open is not taken over for another quantity", () => {
  const { result } = openEditor('500');
  const [opened] = result.current.invoice.lineItems ?? [];
  act(() => {
    result.current.editing.change(() => ({ lineItems: invoiceFor('650').lineItems }));
    if (opened) result.current.sections.onSaveLineItem({ ...opened, quantity: '3h' }, opened);
  });
  expect(result.current.invoice.lineItems).toMatchObject([{ quantity: '3h', subtotal: '500' }]);
});

/** A new invoice, opened from the list. */
const renderEditor = () => {
  // The navigation starts with two routes, so that Back has a screen to return to. That list draws
  // nothing, and whether the invoice is still there is read from its heading.
  const [alert, invoiceSettingsUpdated] = [vi.fn<ShowAlert>(), vi.fn()];
  const settings = { invoiceSettings: DEFAULT_INVOICE_SETTINGS, invoiceSettingsUpdated };
  renderInScreen(
    <Provider store={createStore()}>
      <AlertContext value={{ alert }}>
        <NavigationContainer initialState={{ routes: [{ name: 'list' }, { name: 'invoice' }] }}>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="list">{() => null}</Stack.Screen>
            <Stack.Screen name="invoice">
              {() => <CreateInvoice {...settings} title="New" onStarted={vi.fn()} />}
            </Stack.Screen>
          </Stack.Navigator>
        </NavigationContainer>
      </AlertContext>
    </Provider>,
  );
  return { alert, invoiceSettingsUpdated };
};

/**
 * Finds each field by its label and sets the whole value at once, so an empty text clears the
 * field.
 */
const type = (texts: Record<string, string>) => {
  for (const [name, value] of Object.entries(texts)) {
    fireEvent.change(screen.getByRole('textbox', { name }), { target: { value } });
  }
};
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }));
const isOnScreen = () => screen.queryByRole('heading', { name: 'New' }) !== null;

// What counts is the difference from the start, not that a key was pressed: 'Oregon' followed by
// an empty text leaves nothing to ask about. The last row fills in name and email because the form
// is not saved without them.
test.each([
  ['nothing was typed', () => {}, false],
  ['a text was typed', () => type({ State: 'Oregon' }), true],
  ['a text was typed and taken back', () => ['Oregon', ''].forEach((State) => type({ State })), false],
  [
    'its form was saved',
    () => {
      type({ Name: 'Ann', Email: 'ann@example.com' });
      press('Save');
    },
    false,
  ],
])('Back asks about the open forms of an invoice only if that is needed: %s', (_, edit, isAsked) => {
  const { alert } = renderEditor();
  edit();
  press('Back');
  expect(alert).toHaveBeenCalledTimes(isAsked ? 1 : 0);
  // The alert is a stub that nobody answers, so an invoice that asks stays on screen, and one that
  // does not ask has been left.
  expect(isOnScreen()).toBe(isAsked);
});

// With only a name, "Save" is refused for want of an email: nothing is stored and the invoice
// stays open. "Don't Save" leaves with the same half-filled form.
test.each([
  ['Save', { Name: 'Ann', Email: 'ann@example.com' }, true, false],
  ['Save', { Name: 'Ann' }, false, true],
  ["Don't Save", { Name: 'Ann' }, false, false],
])('the answer "%s" with %j typed saves it: %s, and stays in the invoice: %s', (answer, texts, isSaved, stays) => {
  const { alert, invoiceSettingsUpdated } = renderEditor();
  type(texts);
  press('Back');
  // The buttons are the third argument of the alert. Pressing is a direct call of the handler, and
  // a missing button makes the next line throw.
  const button = alert.mock.lastCall?.[2]?.find(({ text }) => text === answer);
  act(() => button!.onPress!());
  expect(invoiceSettingsUpdated).toHaveBeenCalledTimes(isSaved ? 1 : 0);
  expect(isOnScreen()).toBe(stays);
});

test('who enters lines before a client is told that they are not saved yet', () => {
  renderEditor();
  // Checked first, so that the notice is known to come from the added line and not from the empty
  // invoice.
  expect(screen.queryByRole('alert')).toBeNull();
  press('Add line item');
  type({ Description: 'Gutters', Quantity: '2', Subtotal: '5' });
  press('Confirm');
  expect(screen.getByRole('alert').textContent).toContain('Choose a client');
});

// The second row has the form closed and is refused all the same, because the sender is mandatory.
// The client form is open with nothing typed in every row, and the last one shows that this does
// not hold up the review.
test.each([
  ['no sender', {}, true, false],
  ['no sender, its form closed', {}, false, false],
  ['the sender of the last one', { name: 'Ann', email: 'ann@example.com' }, true, true],
])('an untouched invoice with %s goes to review only if it names one', (_, sender, isOpen, isReady) => {
  const [alert, onYourDetailsSaved] = [vi.fn(), vi.fn()];
  const forms = new Set<OpenForm>();
  const settings = initInvoiceSettings(DEFAULT_INVOICE_SETTINGS);
  const props: Partial<ManageInvoiceProps> = {
    invoice: { ...invoiceFor('5'), settings: { ...settings, yourDetails: withValues(settings.yourDetails, sender) } },
    clientDetailsEditable: true,
    yourDetailsEditable: isOpen,
    onYourDetailsSaved,
    // Plays the owner of the forms: it collects what is open and hands back the way to remove it.
    addForm: (form) => {
      forms.add(form);
      return () => forms.delete(form);
    },
  };
  renderInScreen(
    <Provider store={createStore()}>
      <AlertContext value={{ alert }}>
        <ManageInvoice {...(props as ManageInvoiceProps)} />
      </AlertContext>
    </Provider>,
  );
  let ready;
  act(() => {
    // `every` stops at the first form that refuses, so the ones after it are not asked and raise
    // no alert of their own.
    ready = [...forms].every(({ finish }) => finish());
  });
  expect(ready).toBe(isReady);
  expect(alert).toHaveBeenCalledTimes(isReady ? 0 : 1);
  // Holds for the ready invoice too: finishing a form in which nothing was changed reports no
  // save.
  expect(onYourDetailsSaved).not.toHaveBeenCalled();
});
