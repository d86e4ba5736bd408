/*
 * Runs the invoice operations against a test server and checks what is stored, which numbers are
 * given out and how many mails leave. Ann is the one user of the app's store, and a second editor
 * of the same invoice in that store plays the colleague. Stubs of fetch and navigator place a lost
 * connection or a colleague's change at an exact point of a send. Server data lasts from test to
 * test, so a client's id matters wherever numbers or mails are counted.
 */
import { disableNetwork, enableNetwork } from 'firebase/firestore';
import { vi } from 'vitest';
import { HOUR_MS } from '@/domain/dates/dates';
import { getGeneralValue } from '@/domain/invoices/fields';
import { DEFAULT_INVOICE_SETTINGS, initInvoiceSettings } from '@/domain/invoices/settings';
import type { Client } from '@/domain/records/client';
import type { Company } from '@/domain/records/company';
import type { Invoice, InvoiceSettings } from '@/domain/records/invoice';
import type { WorkDay } from '@/domain/records/workDay';
import { pause } from '@/domain/utils/pause';
import { listenClients } from '@/features/jobs';
import { listenToWorkDayTasks } from '@/features/tasks';
import { enterOwnCompany, joinCompanyOf, soon } from '@/features/testCompany';
import { initTranslations } from '@/i18n';
import en from '@/i18n/tables/en.json';
import { firestore } from '@/services/firebase/firestore';
import { getListenersManager } from '@/services/listeners/listenersManager';
import { ADDRESS_UNPROVEN } from '@/services/server/proofOfAddress';
import { setServer } from '@/services/server/serverUrl';
import { TIME_LIMIT } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import { createStore } from '@/store/createStore';
import { startTestServer } from '../../../backend/functions/shared/testServer';
import { workDayRecords } from '../../../backend/seed/hours';
import { loadInvoices } from './listeners/invoices';
import { editInvoice, findUnfinished, type InvoiceEditing } from './operations/editInvoice';
import { claimInvoiceNumber, deleteInvoice, updateInvoice } from './operations/invoices';
import { type LaborChoice, loadLaborHours } from './operations/loadLaborHours';
import { openInvoiceSettings, type RememberedSettings } from './operations/settings';

// Ann uses the app: as the owner of one company and, with the right to invoices, as an employee of Bob's.
const server = await startTestServer();
afterAll(server.stop);
setServer(server);
await initTranslations({ en }, 'en');
/**
 * Loaded here because a static import would be evaluated before the server has started. It gives
 * direct access to the stored data, beside the app.
 */
const stored = await import('../../../backend/functions/shared/firebase');

const store = createStore();
const { dispatch, getState } = store;
const own = await enterOwnCompany(store);
/**
 * The pin of her own company is also Ann's user id, so a path with ann in the place of a company
 * means her own one.
 */
const ann = own.pin;
const bobs = await joinCompanyOf(await server.connect());
await stored.database.ref(`CompaniesUsers/${bobs.pin}/${ann}/access`).set({ invoices: 'edit' });
// Sending needs a proven address; the test with the client ugo takes this away again to see the
// refusal.
for (const uid of [ann, bobs.owner]) await stored.accounts.updateUser(uid, { emailVerified: true });
await server.idle();

// A test that fails halfway would otherwise leave its stubs of fetch and navigator to the next
// one, and its listeners would go on for a company that may have been left.
afterEach(() => {
  vi.unstubAllGlobals();
  getListenersManager().removeAllListeners();
});

/**
 * This replaces the whole navigator by an object that has nothing but onLine. The stub stays until
 * unstubAllGlobals, which lifts the fetch stubs at the same time.
 */
const setOnline = (onLine: boolean) => vi.stubGlobal('navigator', { onLine });
/**
 * Looks at the stored document itself, so an expectation cannot pass on what the app merely holds
 * in memory.
 */
const read = async (path: string) => (await stored.firestore.doc(path).get()).data();
const numberOf = ({ settings }: Invoice) => getGeneralValue(settings, 'invoiceNumber');
const mailsTo = async (address: string) => (await server.messages()).filter(({ to }) => to === address);

/**
 * There are no line items in it, so a mail of an unchanged draft comes to $0.00, and addLine has
 * to start from an empty list.
 */
const draft = (id: string, client: string): Invoice => ({
  id,
  client,
  settings: initInvoiceSettings(DEFAULT_INVOICE_SETTINGS),
  createdAt: 1,
  createdBy: ann,
  status: 'draft',
});

const line = (id: string) => ({ id, description: id, quantity: '1', subtotal: '5', taxable: true });

/** Acts before the server is asked. */
function onRequest(path: string, act: () => unknown): void {
  const realFetch = fetch;
  // Requests are matched by the end of their address, and others pass straight through. The act
  // runs again for each matching request until the stub is lifted, which is why some tests lift it
  // before a second try.
  vi.stubGlobal('fetch', async (url: string, request: RequestInit) => {
    if (String(url).endsWith(path)) await act();
    return realFetch(url, request);
  });
}

/** Acts when the server has answered, before the page hears of it. */
function onAnswer(path: string, act: () => unknown): void {
  const realFetch = fetch;
  vi.stubGlobal('fetch', async (url: string, request: RequestInit) => {
    // The server has finished its part here, and the page is kept waiting until the act is done.
    // An act that throws makes the fetch itself reject, which looks to the page like a lost
    // answer.
    const response = await realFetch(url, request);
    if (String(url).endsWith(path)) await act();
    return response;
  });
}

/**
 * Stores the client on the server, switches the app to the company and waits until the listener
 * has delivered the record. The address follows from the id, so mailsTo can count the mails of one
 * client.
 */
async function enterWithClient(company: Company, id: string): Promise<void> {
  const client = { id, name: id, email: `${id}@clients.test` };
  await stored.firestore.doc(`CompanyClients/${company.pin}/Clients/${id}`).set(client);
  dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
  dispatch(listenClients());
  await soon(() => expect(getState().clients.data[id]).toBeDefined());
}

test('a page that closes while an invoice goes out asks first', async () => {
  const page = new EventTarget();
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  vi.stubGlobal('removeEventListener', page.removeEventListener.bind(page));
  // Dispatching a cancelable event gives false when a handler has called preventDefault, so true
  // here means that the page would ask before it closes.
  const asks = () => !page.dispatchEvent(new Event('beforeunload', { cancelable: true }));
  await enterWithClient(own, 'kit');
  const asked: boolean[] = [];
  onRequest('invoices/send', () => asked.push(asks()));
  await dispatch(editInvoice(draft('closing', 'kit'))).send();
  // The first value was taken during the send and the second after it, so the question has to go
  // away once the invoice is out.
  expect([...asked, asks()]).toEqual([true, false]);
});

test("a member's invoices count on from those that she cannot read, also when she saves two at once", async () => {
  await enterWithClient(bobs, 'ruth');
  // These three belong to Bob. The sent and the saved one count and the draft does not, so Ann's
  // first number is 3.
  for (const status of ['sent', 'saved', 'draft']) {
    const invoice = { ...draft(status, 'ruth'), createdBy: bobs.pin, status };
    await stored.firestore.doc(`CompanyInvoices/${bobs.pin}/Invoices/${status}`).set(invoice);
  }
  const editors = ['one', 'two'].map((id) => dispatch(editInvoice(draft(id, 'ruth'))));
  // This editor stores its invoice without a mail, hence one saved and one sent invoice below and
  // a single mail.
  editors[1]?.setEmailToClient(false);
  await Promise.all(editors.map((editor) => editor.send()));

  await dispatch(loadInvoices());
  const invoices = [...getState().invoices.data.values()];
  // Which of the two editors gets the lower number is open, so the numbers are sorted before they
  // are compared.
  expect(invoices.map(numberOf).sort()).toEqual(['RUTH-0003', 'RUTH-0004']);
  expect(invoices.map(({ status }) => status).sort()).toEqual(['saved', 'sent']);
  expect(await mailsTo('ruth@clients.test')).toHaveLength(1);
  // Ann may not claim a number for the draft that Bob has created.
  await expect(claimInvoiceNumber('draft', bobs.pin, 'ruth')).rejects.toThrow('server_error');
});

test('no other invoice gets a number that was given out, whatever becomes of its draft', async () => {
  await enterWithClient(own, 'kim');
  const claim = async (id: string) => {
    const invoice = draft(id, 'kim');
    // The draft is stored before its number is claimed, as the claim names it by nothing but its
    // id.
    await dispatch(updateInvoice(invoice, { opened: invoice, isNew: true, pin: ann }));
    return claimInvoiceNumber(id, ann, 'kim');
  };
  // Claiming again for the same invoice gives the same number, so a repeated try uses up none.
  expect([await claim('a'), await claim('b'), await claim('a')]).toEqual(['KIM-0001', 'KIM-0002', 'KIM-0001']);
  await stored.firestore.doc(`CompanyInvoices/${ann}/Invoices/a`).delete();
  // Deleting the first invoice frees nothing: the second keeps 2 and a new one gets 3, not 1.
  expect([await claim('b'), await claim('c')]).toEqual(['KIM-0002', 'KIM-0003']);
  // Moving an invoice to another client does not free its number either, so 3 stays taken and the
  // next claim gives 4.
  await stored.firestore.doc(`CompanyInvoices/${ann}/Invoices/c`).update({ client: 'ruth' });
  expect(await claim('e')).toBe('KIM-0004');

  const editor = dispatch(editInvoice(draft('out', 'kim')));
  await editor.send();
  expect(numberOf(editor.getState().invoice)).toBe('KIM-0005');
  // The caller still believes in a draft while the stored invoice is sent, so the deletion is
  // refused. With the right status it goes through, and number 5 still is not given out again.
  await expect(dispatch(deleteInvoice({ id: 'out', status: 'draft' }))).rejects.toThrow('invoice-sent');
  await dispatch(deleteInvoice({ id: 'out', status: 'sent' }));
  await server.idle();
  expect(await claim('d')).toBe('KIM-0006');
});

test.each([
  ['only stores it', 'lea', () => {}, 1],
  [
    'only stores it after its message and the next question were closed',
    'lou',
    async (editor: InvoiceEditing) => {
      // Closing the message, saving and closing what comes up next must not make the editor forget
      // that the mail is out; the following send may just store the invoice.
      editor.closeReview();
      await editor.save();
      editor.closeReview();
    },
    1,
  ],
  ['mails what was changed meanwhile', 'lee', (editor: InvoiceEditing) => addLine(editor, 'late'), 2],
])('an invoice that was mailed but not stored is a failure, and the second try %s', async (_, client, then, mails) => {
  await enterWithClient(own, client);
  const editor = dispatch(editInvoice(draft(client, client)));
  // The connection goes after the server has mailed the invoice and before the page can store it
  // as sent.
  onAnswer('invoices/send', () => setOnline(false));
  await editor.send();
  expect(editor.getState().review.state).toBe('error');

  vi.unstubAllGlobals();
  setOnline(true);
  await then(editor);
  await editor.send();
  expect(editor.getState().review.state).toBe('success');
  expect(await read(`CompanyInvoices/${ann}/Invoices/${client}`)).toMatchObject({ status: 'sent' });
  // One mail means the second try stored the invoice without mailing it again. The row that adds a
  // line expects two, since the client has not seen that line.
  expect(await mailsTo(`${client}@clients.test`)).toHaveLength(mails);
});

test.each([
  ['asked about before the next one', 'mia', () => setOnline(false), 'idle', 0],
  [
    'told of when the mail was out already',
    'moe',
    () => onAnswer('invoices/send', () => setOnline(false)),
    'success',
    1,
  ],
])('what a colleague adds after a send has failed is %s', async (_, client, fail, state, mails) => {
  await enterWithClient(own, client);
  const [editor, colleague] = await openTwice(client, client);
  // The first row goes offline before the send, so no mail leaves. The second loses the connection
  // once the mail is out, and the colleague's change can then just be reported.
  fail();
  await editor.send();
  expect(editor.getState().review.state).toBe('error');
  vi.unstubAllGlobals();
  setOnline(true);
  addLine(colleague, 'theirs');
  await colleague.save();
  await editor.save();
  // Without a mail the user has to try again, and that send stops to ask about the colleague's
  // line. With the mail out, the save alone completes the invoice and the review ends in success.
  if (mails === 0) await editor.send();
  expect(editor.getState().review).toMatchObject({ state, news: 'changed' });
  expect(await mailsTo(`${client}@clients.test`)).toHaveLength(mails);
});

test('who has not proven their address is mailed the link for it, and sends the invoice after', async () => {
  await enterWithClient(own, 'ugo');
  const editor = dispatch(editInvoice(draft('unproven', 'ugo')));
  // The proof is withdrawn after the editor was opened, so the refusal comes from the send itself.
  await stored.accounts.updateUser(ann, { emailVerified: false });
  await editor.send();
  const { email = '' } = await stored.accounts.getUser(ann);
  expect(editor.getState().review).toMatchObject({ state: 'error', error: new Error(ADDRESS_UNPROVEN) });
  expect((await mailsTo(email))[0]?.text).toContain('mode=verifyEmail');
  await stored.accounts.updateUser(ann, { emailVerified: true });
  // The same editor can go on once the address is proven; the refused try sent the client nothing,
  // as the single mail below shows.
  await editor.send();
  expect(editor.getState().review.state).toBe('success');
  expect(await mailsTo('ugo@clients.test')).toHaveLength(1);
});

/** The server mails it, and the page hears no answer. */
async function sendUnheard(invoice: Invoice): Promise<void> {
  // Throwing the error that fetch gives on a broken connection leaves the page without an answer,
  // though the mail is out. The send still settles without throwing, as a failure goes into the
  // review.
  onAnswer('invoices/send', () => {
    throw new TypeError('Failed to fetch');
  });
  await dispatch(editInvoice(invoice)).send();
  vi.unstubAllGlobals();
}

test('a mail whose answer was lost does not go out again, not even from another page', async () => {
  await enterWithClient(own, 'ida');
  await sendUnheard(draft('unheard', 'ida'));
  // This editor starts from a fresh draft with the same id and knows nothing of the first send, so
  // what prevents a second mail has to come from the stored data.
  const editor = dispatch(editInvoice(draft('unheard', 'ida')));
  await editor.send();
  expect(await mailsTo('ida@clients.test')).toHaveLength(1);

  // Whoever sends it again on purpose does get a second mail out, and is asked about what was changed.
  addLine(editor, 'late');
  // A change after the success takes the review back to idle, which makes the next send a
  // deliberate one with a mail of its own.
  expect(editor.getState().review.state).toBe('idle');
  await editor.send();
  expect(await mailsTo('ida@clients.test')).toHaveLength(2);
});

test('a number that a client has seen stays taken, also when its invoice went out without being stored as sent', async () => {
  await enterWithClient(own, 'joe');
  await sendUnheard(draft('closed', 'joe'));
  // The stored invoice is still a draft, yet claiming again gives the number that was mailed.
  expect(await claimInvoiceNumber('closed', ann, 'joe')).toBe('JOE-0001');
  // Here the status draft matches what is stored, so the deletion is accepted, unlike that of the
  // sent invoice further up. The next invoice gets 2 all the same, because the client has seen 1.
  await dispatch(deleteInvoice({ id: 'closed', status: 'draft' }));

  const next = dispatch(editInvoice(draft('next', 'joe')));
  await next.send();
  expect(numberOf(next.getState().invoice)).toBe('JOE-0002');
});

/** The editors of two people who have opened the same draft. */
async function openTwice(id: string, client: string): Promise<[InvoiceEditing, InvoiceEditing]> {
  // The draft is stored once, then both editors open their own copy of it as an existing invoice.
  // Neither starts out with the other's changes, as on two devices.
  await dispatch(editInvoice(draft(id, client))).save();
  const open = () => dispatch(editInvoice(draft(id, client), true));
  return [open(), open()];
}
/**
 * Appending to the lines the editor holds at that moment keeps those that have arrived from
 * others.
 */
const addLine = (editor: InvoiceEditing, id: string) =>
  editor.change(({ lineItems = [] }) => ({ lineItems: [...lineItems, line(id)] }));

test.each([
  ['at the same instant', 'pat', 0],
  ['a moment later', 'pam', 100],
  ['too late', 'pia', Infinity],
])(
  'of two who send one invoice, the second %s, one mails it; on purpose it goes out again',
  async (_, client, wait) => {
    await enterWithClient(own, client);
    const [here, there] = await openTwice(client, client);
    const first = here.send();
    // Infinity stands for waiting until the first send is done. The two finite waits let the
    // second one start while the first may still be running.
    await (wait === Infinity ? first : pause(wait));
    await Promise.all([first, there.send()]);
    expect(await mailsTo(`${client}@clients.test`)).toHaveLength(1);
    // The number belongs to the invoice and not to the editor, so both show the first one of this
    // client.
    expect([here, there].map((editor) => numberOf(editor.getState().invoice))).toEqual(
      Array(2).fill(`${client.toUpperCase()}-0001`),
    );
    // The late sender is told that the invoice has gone out and mails nothing. Closing that
    // message and sending again is on purpose, which gives the second mail.
    if (wait === Infinity) expect(there.getState().review).toMatchObject({ state: 'idle', news: 'sent' });
    there.closeReview();
    await there.send();
    expect(await mailsTo(`${client}@clients.test`)).toHaveLength(2);
  },
);

test('what somebody else adds while the question is on show is asked about before it goes out', async () => {
  await enterWithClient(own, 'sue');
  const [here, there] = await openTwice('asked', 'sue');
  addLine(there, 'theirs');
  await there.save();
  // This send finds the colleague's line and stops with a question: the line is taken over, the
  // invoice stays a draft and nothing is mailed.
  await here.send();
  expect(here.getState()).toMatchObject({
    review: { state: 'idle', news: 'changed' },
    invoice: { status: 'draft', lineItems: [line('theirs')] },
  });
  expect(await mailsTo('sue@clients.test')).toHaveLength(0);
  // Sending again is the answer to the question. The added line has a subtotal of 5, so $5.00 in
  // the mail proves that the client gets the line too.
  await here.send();
  expect((await mailsTo('sue@clients.test')).map(({ text }) => text)).toEqual([expect.stringContaining('$5.00')]);
});

test('an invoice that somebody else has saved without a mail does not pass for a sent one', async () => {
  await enterWithClient(own, 'noa');
  const [here, there] = await openTwice('unmailed', 'noa');
  there.setEmailToClient(false);
  await there.send();
  await here.send();
  // The news is that something changed, not that it was sent, because the colleague had switched
  // the mail off. The sender can still mail it.
  expect(here.getState().review).toMatchObject({ state: 'idle', news: 'changed' });
});

test('two who edit one draft both keep their lines and fields, and each sends those of both', async () => {
  await enterWithClient(own, 'amy');
  const [here, there] = await openTwice('both', 'amy');
  const changeTax = (editor: InvoiceEditing, tax: object) =>
    editor.change(({ settings }) => ({ settings: { ...settings, ...tax } }));
  addLine(here, 'mine');
  addLine(there, 'theirs');
  changeTax(here, { taxLabel: 'VAT' });
  changeTax(there, { taxAmount: '20' });
  // Both saves run at once with different lines and different tax settings, so neither may write
  // back the whole invoice as it was opened.
  await Promise.all([here.save(), there.save()]);
  // A second save lets this editor catch up with what the other one may have stored after its
  // first.
  await here.save();

  const invoice = (await read(`CompanyInvoices/${ann}/Invoices/both`)) as Invoice;
  // The order of the lines depends on which save came first, so the ids are sorted.
  expect(invoice.lineItems?.map(({ id }) => id).sort()).toEqual(['mine', 'theirs']);
  expect(invoice.settings).toMatchObject({ taxLabel: 'VAT', taxAmount: '20' });
  expect(here.getState().invoice).toMatchObject({ lineItems: invoice.lineItems, settings: invoice.settings });
});

test('a change of a draft that somebody else has sent goes into the one that went out, and the review tells of it', async () => {
  await enterWithClient(own, 'eva');
  const [here, there] = await openTwice('shared', 'eva');
  addLine(there, 'theirs');
  await there.send();
  addLine(here, 'mine');
  await here.save();

  // This local name hides the module's stored inside the test, while read goes on using the outer
  // one.
  const stored = await read(`CompanyInvoices/${ann}/Invoices/shared`);
  expect(stored).toMatchObject({ status: 'sent', lineItems: [line('mine'), line('theirs')] });
  // The editor never sent anything itself, so the number it shows came over with the merge of the
  // sent invoice.
  expect(numberOf(here.getState().invoice)).toBe('EVA-0001');
  expect(here.getState().review.news).toBe('sent');
});

test('who sends an invoice is told of what somebody else has added while it was mailed', async () => {
  await enterWithClient(own, 'ivy');
  const [here, there] = await openTwice('crossed', 'ivy');
  onAnswer('invoices/send', async () => {
    there.changeClient({ email: 'later@clients.test' });
    addLine(there, 'theirs');
    await there.save();
    // Waiting until the new address has reached the store gives the check on the review its
    // meaning: it must name the address that was mailed, not the one the client has by now.
    await soon(() => expect(getState().clients.data.ivy).toMatchObject({ email: 'later@clients.test' }));
  });
  await here.send();
  expect(here.getState()).toMatchObject({
    review: { state: 'success', news: 'changed', email: 'ivy@clients.test' },
    invoice: { status: 'sent', lineItems: [line('theirs')] },
  });
});

test('what the sender changes while it is mailed is kept and told, but it goes to no other client', async () => {
  await enterWithClient(own, 'eli');
  await enterWithClient(own, 'eva');
  const editor = dispatch(editInvoice(draft('late', 'eli')));
  onAnswer('invoices/send', () => {
    // The mail has already gone to the first client, so this pick is dropped when the invoice is
    // stored. The added line is kept, and isEdited tells that the sender's own changes came after
    // the mail.
    editor.change(() => ({ client: 'eva' }));
    addLine(editor, 'late');
  });
  await editor.send();
  expect(editor.getState().review).toMatchObject({ state: 'success', isEdited: true });
  const stored = await read(`CompanyInvoices/${ann}/Invoices/late`);
  expect(stored).toMatchObject({ client: 'eli', status: 'sent', lineItems: [line('late')] });
});

test('what the sender changes before the mail is on its way does not hold it up', async () => {
  await enterWithClient(own, 'fay');
  const [editor] = await openTwice('early', 'fay');
  // The send is not awaited, so the line arrives while it is still under way.
  const sending = editor.send();
  addLine(editor, 'late');
  await sending;
  expect(editor.getState().review).toMatchObject({ state: 'success', isEdited: true });
  expect(await read(`CompanyInvoices/${ann}/Invoices/early`)).toMatchObject({
    status: 'sent',
    lineItems: [line('late')],
  });
  // The mail shows $0.00, the invoice as it was when the send began, while the stored one has the
  // later line of 5.
  expect((await mailsTo('fay@clients.test')).map(({ text }) => text)).toEqual([expect.stringContaining('$0.00')]);
});

test("no client is mailed an invoice under another one's number", async () => {
  await enterWithClient(own, 'eli');
  await enterWithClient(own, 'gus');
  const [here, there] = await openTwice('renumbered', 'eli');
  // The colleague moves the invoice to another client just before the number is claimed, so a
  // number of the first client would no longer fit.
  onRequest('invoices/number', async () => {
    there.change(() => ({ client: 'gus' }));
    await there.save();
  });
  await here.send();
  // The stub would act again at the next request for a number, so it has to go before the second
  // try.
  vi.unstubAllGlobals();
  expect(here.getState().review.state).toBe('error');
  // The first try fails, the second takes over the new client and asks, and the third mails the
  // invoice under that client's first number.
  await here.send();
  expect(here.getState()).toMatchObject({ review: { state: 'idle', news: 'changed' }, invoice: { client: 'gus' } });
  await here.send();
  expect(numberOf(here.getState().invoice)).toBe('GUS-0001');
  expect(await mailsTo('gus@clients.test')).toHaveLength(1);
});

test.each([false, true])(
  'an invoice stays with the client it was mailed to, with all lines, when a colleague picks another (heard of it: %s)',
  async (isHeard) => {
    const id = `picked-${isHeard}`;
    await enterWithClient(own, 'eli');
    await enterWithClient(own, 'eva');
    const [here, there] = await openTwice(id, 'eli');
    // The colleague's pick is stored while the mail's answer is held back. In the second case the
    // sender's editor also saves before the answer arrives and so hears of the other client early.
    onAnswer('invoices/send', async () => {
      there.change(() => ({ client: 'eva' }));
      addLine(there, 'theirs');
      await there.save();
      if (isHeard) await here.save();
    });
    await here.send();
    vi.unstubAllGlobals();
    addLine(here, 'mine');
    await here.save();
    const stored = await read(`CompanyInvoices/${ann}/Invoices/${id}`);
    // Both cases must end alike: the client is the one who got the mail, and neither the
    // colleague's line nor the one added after it is lost.
    expect(stored).toMatchObject({ client: 'eli', status: 'sent', lineItems: [line('theirs'), line('mine')] });
  },
);

test('a mail still counts when somebody else saves the invoice without one meanwhile', async () => {
  await enterWithClient(own, 'ida');
  const [here, there] = await openTwice('counted', 'ida');
  here.setEmailToClient(false);
  // The first editor goes without a mail, and while the answer to its download is held back the
  // colleague mails the same invoice.
  onAnswer('invoices/download', () => there.send());
  await here.send();
  expect(there.getState().review.state).toBe('success');
  // Storing the invoice as saved afterwards must not overwrite the status sent, and the one mail
  // stays counted.
  expect(await read(`CompanyInvoices/${ann}/Invoices/counted`)).toMatchObject({ mailCount: 1, status: 'sent' });
  expect(here.getState().review).toMatchObject({ state: 'success', news: 'sent' });
});

test('a draft that was sent to one client does not go over to another that is picked too late', async () => {
  await enterWithClient(own, 'eli');
  const [here, there] = await openTwice('picked', 'eli');
  await there.send();
  // This editor has not heard of the send yet. Its save keeps the added line and gives up the new
  // client, both on screen and in the stored invoice.
  here.change(() => ({ client: 'amy' }));
  addLine(here, 'mine');
  await here.save();
  const sent = { client: 'eli', status: 'sent', lineItems: [line('mine')] };
  expect(here.getState().invoice).toMatchObject(sent);
  expect(await read(`CompanyInvoices/${ann}/Invoices/picked`)).toMatchObject(sent);
});

test.each([
  ['owner', own],
  ['member', bobs],
])('a draft that somebody has deleted does not come back from the editor of a %s', async (_, company) => {
  await enterWithClient(company, 'tom');
  const [editor] = await openTwice('gone', 'tom');
  const path = `CompanyInvoices/${company.pin}/Invoices/gone`;
  // Deleting it behind the editor's back leaves the editor with a draft that it takes for
  // existing. A save that simply wrote its copy would bring the invoice back.
  await stored.firestore.doc(path).delete();
  addLine(editor, 'late');
  await expect(editor.save()).rejects.toThrow('record-deleted');
  expect(editor.getState().problem).toBe('deleted');
  expect(await read(path)).toBeUndefined();
});

test('a line that was added just before the connection broke is stored when it is back, also when its editor is left', async () => {
  await enterWithClient(own, 'kim');
  const [editor] = await openTwice('broken', 'kim');
  setOnline(false);
  addLine(editor, 'late');
  editor.changeClient({ phoneNumber: '555' });
  await soon(() => expect(editor.getState().problem).toBe('failed'));
  // Going by company and invoice id, the same editor is found again, so whoever reopens the
  // invoice goes on with the unsaved line.
  expect(findUnfinished(ann, 'broken')).toBe(editor);
  setOnline(true);
  const saved = async () =>
    expect(await read('CompanyInvoices/' + ann + '/Invoices/broken')).toMatchObject({ lineItems: [line('late')] });
  // Nobody calls save after the connection is back. That the line arrives within ten seconds shows
  // that the editor tries again by itself.
  await vi.waitFor(saved, 10_000);
  expect(await read(`CompanyClients/${ann}/Clients/kim`)).toMatchObject({ phoneNumber: '555' });
});

test("a changed address is in the client's record before the mail goes out, and nothing else of it is written", async () => {
  await enterWithClient(own, 'max');
  const editor = dispatch(editInvoice(draft('moved', 'max')));
  // Offline, the new address stays with the editor, and the name can change on the server
  // meanwhile.
  setOnline(false);
  editor.changeClient({ email: 'new@clients.test' });
  await stored.firestore.doc(`CompanyClients/${ann}/Clients/max`).update({ name: 'Max Roth' });
  setOnline(true);
  // The send has to store the address first, as the mail goes to the new one. The changed name
  // survives because the whole record is not written back.
  await editor.send();
  expect(await mailsTo('new@clients.test')).toHaveLength(1);
  expect(await read(`CompanyClients/${ann}/Clients/max`)).toMatchObject({ name: 'Max Roth' });
});

test('an address that is corrected back while the wrong one is being stored is the one that counts', async () => {
  await enterWithClient(own, 'back');
  const editor = dispatch(editInvoice(draft('back', 'back')));
  editor.changeClient({ email: 'wrong@clients.test' });
  // The short pause is there to let the first write get under way, so the correction comes while
  // the wrong address is being stored.
  await pause(5);
  editor.changeClient({ email: 'back@clients.test' });
  await editor.send();
  expect(await mailsTo('back@clients.test')).toHaveLength(1);
  expect(await read(`CompanyClients/${ann}/Clients/back`)).toMatchObject({ email: 'back@clients.test' });
});

test("a colleague's new street stays when a detail of the client is changed after the mail went out", async () => {
  await enterWithClient(own, 'dot');
  const editor = dispatch(editInvoice(draft('dot', 'dot')));
  await editor.save();
  const sending = editor.send();
  // The change should fall into the running send, which makes it one that has to be stored after
  // the mail.
  await pause(1);
  editor.changeClient({ postalCode: '2' });
  await sending;
  // With this save the postal code is done with. The later change of the state must then write
  // neither the old code's companions nor an earlier street over the colleague's.
  await editor.save();
  await stored.firestore.doc(`CompanyClients/${ann}/Clients/dot`).update({ address1: 'Harbour Road' });
  await soon(() => expect(getState().clients.data.dot).toMatchObject({ address1: 'Harbour Road' }));
  editor.changeClient({ state: 'Maine' });
  await editor.save();
  expect(await read(`CompanyClients/${ann}/Clients/dot`)).toMatchObject({ address1: 'Harbour Road', state: 'Maine' });
});

test.each<[string, Partial<Client>]>([
  ['phone', { phoneNumber: '555' }],
  ['city', { city: 'Bath' }],
])("a colleague's new street stays when a %s that could not be saved is tried again", async (id, typed) => {
  await enterWithClient(own, id);
  const [editor] = await openTwice(id, id);
  setOnline(false);
  editor.changeClient(typed);
  // Waiting for the failure makes sure that the detail is held back as unsaved before the
  // colleague's street is stored.
  await soon(() => expect(editor.getState().problem).toBe('failed'));
  await stored.firestore.doc(`CompanyClients/${ann}/Clients/${id}`).update({ address1: 'Harbour Road' });
  setOnline(true);
  await soon(() => expect(getState().clients.data[id]).toMatchObject({ address1: 'Harbour Road' }));
  editor.changeClient({ state: 'Maine' });
  await editor.save();
  const expected = { ...typed, address1: 'Harbour Road', state: 'Maine' };
  // The retried detail and the new one both arrive, and the street that was stored between the two
  // tries is still there.
  expect(await read(`CompanyClients/${ann}/Clients/${id}`)).toMatchObject(expected);
});

test("a client's detail that the server refuses can be corrected, and holds up no invoice from then on", async () => {
  await enterWithClient(own, 'una');
  const [editor] = await openTwice('una', 'una');
  // The server refuses a text of 2001 characters, so the change stays behind as failed.
  editor.changeClient({ address2: 'x'.repeat(2001) });
  await soon(() => expect(editor.getState().problem).toBe('failed'));
  editor.changeClient({ address2: 'Second floor' });
  addLine(editor, 'late');
  // The corrected text replaces the refused one. If that were still waiting, this save would fail
  // again and hold back the line as well.
  await editor.save();
  expect(await read(`CompanyClients/${ann}/Clients/una`)).toMatchObject({ address2: 'Second floor' });
  expect(await read(`CompanyInvoices/${ann}/Invoices/una`)).toMatchObject({ lineItems: [line('late')] });
});

test('a malformed invoice is read as an empty one, under the id of its document', async () => {
  await enterWithClient(own, 'odd');
  const malformed = { id: 'mailed', lineItems: [null, { description: {} }], settings: { generalDetails: 'x' } };
  await stored.firestore.doc(`CompanyInvoices/${ann}/Invoices/odd`).set(malformed);
  await dispatch(loadInvoices());
  // The id inside the document gives way to the document's own. Of the two lines the null is
  // dropped and the other gets an empty description for the object, while the text in place of the
  // general details becomes an empty list.
  expect(getState().invoices.data.get('odd')).toMatchObject({
    id: 'odd',
    lineItems: [{ description: '' }],
    settings: { generalDetails: [] },
  });
});

/**
 * Passes the settings as they were when opened, the way the editor reports a change.
 */
const change = ({ invoiceSettings, invoiceSettingsUpdated }: RememberedSettings, changes: Partial<InvoiceSettings>) =>
  invoiceSettingsUpdated(invoiceSettings, changes);

test('settings that could not be read are not written over', async () => {
  await stored.firestore.doc(`InvoiceSettings/${ann}`).set({ ...DEFAULT_INVOICE_SETTINGS, taxLabel: 'VAT' });
  // With the network off the stored settings cannot be read, so what this opening returns does not
  // reflect them.
  await disableNetwork(firestore());
  const unread = await openInvoiceSettings(ann);
  await enableNetwork(firestore());
  // A change that rests on unread settings must not reach the server, or it would replace the
  // stored label.
  change(unread, { taxLabel: 'lost' });

  change(await openInvoiceSettings(ann), { taxAmount: '20' });
  // Once the second change has arrived, the label shows that neither of the two has written over
  // it.
  await soon(async () => expect(await read(`InvoiceSettings/${ann}`)).toMatchObject({ taxAmount: '20' }));
  expect(await read(`InvoiceSettings/${ann}`)).toMatchObject({ taxLabel: 'VAT' });
});

test('the next invoice starts from what another device has changed, and a change here leaves that as it is', async () => {
  const path = `InvoiceSettings/${ann}`;
  const [account] = DEFAULT_INVOICE_SETTINGS.yourDetails.map((field) => ({ ...field, value: 'new account' }));
  const opened = await openInvoiceSettings(ann);
  // The other device stores its details after the settings were opened here, so the opened copy is
  // out of date when the tax amount changes.
  await stored.firestore.doc(path).update({ yourDetails: [account] });
  change(opened, { taxAmount: '7' });
  await soon(async () => expect(await read(path)).toMatchObject({ taxAmount: '7' }));
  expect(await read(path)).toMatchObject({ yourDetails: [account] });
  const { invoiceSettings } = await openInvoiceSettings(ann);
  expect(invoiceSettings).toMatchObject({ yourDetails: [account], taxAmount: '7' });

  await disableNetwork(firestore());
  // Without a network the settings last known here are used, with the changes from both devices in
  // them.
  expect((await openInvoiceSettings(ann)).invoiceSettings).toEqual(invoiceSettings);
  await enableNetwork(firestore());
});

test('a change that failed or was answered too late gives way to what another device saves after it', async () => {
  const path = `InvoiceSettings/${ann}`;
  const detailsOf = (value: string) => DEFAULT_INVOICE_SETTINGS.yourDetails.map((field) => ({ ...field, value }));
  const opened = await openInvoiceSettings(ann);
  const next = async () => (await openInvoiceSettings(ann)).invoiceSettings.yourDetails;
  const saveElsewhere = (value: string) => stored.firestore.doc(path).update({ yourDetails: detailsOf(value) });

  // The connection is gone just while the change is made, so storing it fails, yet the next
  // invoice here still starts from it.
  setOnline(false);
  change(opened, { yourDetails: detailsOf('unsent') });
  setOnline(true);
  expect(await next()).toEqual(detailsOf('unsent'));
  await saveElsewhere('theirs');
  // A later change must carry its own key alone. If the failed details went along, they would
  // replace what the other device has stored since.
  change(opened, { taxAmount: '8' });
  await soon(async () => expect(await read(path)).toMatchObject({ taxAmount: '8' }));
  expect(await read(path)).toMatchObject({ yourDetails: detailsOf('theirs') });

  // Faking just setTimeout and Date leaves the network and setImmediate running, so the request
  // can really leave while the clock is held.
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date'] });
  change(opened, { yourDetails: detailsOf('late') });
  await new Promise(setImmediate);
  // Twice the time limit passes at once, so the app gives up on a request that still reaches the
  // server, as the next line shows.
  vi.advanceTimersByTime(2 * TIME_LIMIT).useRealTimers();
  await soon(async () => expect(await read(path)).toMatchObject({ yourDetails: detailsOf('late') }));
  await saveElsewhere('theirs');
  // The late change counts as stored, so it must not hide what the other device saves after it.
  await soon(async () => expect(await next()).toEqual(detailsOf('theirs')));
});

describe('labour', () => {
  const at = (day: string, time: string) => `${day}T${time}:00+00:00`;
  // A day runs from 8 to 10 with no lunch, 20 minutes of it on the tiling task. That leaves 1h 40m
  // of general labor, the unit behind the sums below.
  const workDay = (pin: string, employeeID: string, day: string, jobId: string): WorkDay => ({
    id: `${employeeID}-${day}`,
    company: pin,
    employeeID,
    jobId,
    date: day,
    queryDate: day,
    startTime: at(day, '08:00'),
    endTime: at(day, '10:00'),
    lunchTime: '0',
    duration: 2 * HOUR_MS,
    updatedAt: 1,
    tasks: [{ id: 't', taskId: 'tile', startTime: at(day, '08:00'), endTime: at(day, '08:20'), duration: HOUR_MS / 3 }],
  });

  const holiday = { start: '2024-03-12', end: '2024-03-12' };
  const span = (start: string, end: string) => ({
    startTime: at(holiday.start, start),
    endTime: at(holiday.start, end),
  });
  // The break covers exactly the 20 minutes of grouting, so nothing of that task is left, and
  // tiling takes the remaining 1h 40m. No general labor remains for the day.
  const allOnTasks = {
    breaks: [span('08:00', '08:20')],
    tasks: [
      { id: 'g', taskId: 'grout', duration: 0, ...span('08:00', '08:20') },
      { id: 't', taskId: 'tile', duration: 0, ...span('08:20', '10:00') },
    ],
  };

  beforeAll(async () => {
    // Both companies get the same days, tasks and holidays, so the cases differ just in who asks
    // and what is chosen.
    for (const { pin } of [own, bobs]) {
      // Without an end time the clock is still running: the day adds no hours but is reported as a
      // gap.
      const clock = { startDate: at('2024-03-08', '08:00'), endTime: null, duration: 0, tasks: null };
      const days = [
        workDay(pin, ann, '2024-03-05', 'roof'),
        workDay(pin, ann, '2024-03-06', 'shed'),
        { ...workDay(pin, ann, '2024-03-08', 'shed'), ...clock },
        { ...workDay(pin, ann, '2024-03-12', 'dock'), ...allOnTasks },
      ];
      await stored.database.ref().update(workDayRecords(pin, [...days, workDay(pin, 'cy', '2024-03-05', 'shed')]));
      for (const [id, title] of Object.entries({ tile: 'Tiling', grout: 'Grouting' })) {
        await stored.firestore.doc(`CompanyWorkDayTasks/${pin}/WorkDayTasks/${id}`).set({ id, title });
      }
      // One holiday pays a flat 50, the other 5 hours, which at the owner's wage of 10 also makes
      // 50.
      for (const [date, pay] of Object.entries({ '2024-03-07': { flatAmount: '50' }, '2024-03-12': { hours: '5' } })) {
        const statPay = [{ employeeId: ann, ...pay }];
        await stored.firestore
          .doc(`CompanyHolidays/${pin}/Holidays/${date}`)
          .set({ date, title: 'Day off', percentIncrease: 1, statPay });
      }
    }
  });

  const paying: Company = { ...own, ownerWage: '10' };
  const [noWage, running] = [en.common.wages_not_set, en.invoices.clocks_running];
  // In the first case three days give 3 times 1h 40m, or 5h. Ann's 3h 20m at 10 make 33.33, the
  // flat holiday adds 50, and cy has no wage and adds none, which gives 83.33 and a gap. Tiling
  // takes 3 times 20 minutes, of which Ann's 40 are paid with 6.67.
  test.each<[string, Company, Partial<LaborChoice>, string[], string[]]>([
    ['everybody, with holiday pay', paying, {}, ['General labor|5h|83.33', 'Tiling|1h|6.67'], [noWage, running]],
    ['a job, without holiday pay', paying, { jobs: ['roof'] }, ['General labor|1h 40m|16.67', 'Tiling|20m|3.33'], []],
    ["one person, without others' holiday pay", paying, { employees: ['nobody'] }, ['General labor|0m|0'], []],
    [
      'a job all on tasks, one of them only in the break',
      paying,
      { jobs: ['dock'], range: holiday },
      ['Tiling|1h 40m|16.67'],
      [],
    ],
    ['holiday pay, which has no time', paying, { range: holiday }, ['General labor|0m|50', 'Tiling|1h 40m|16.67'], []],
    [
      'a member: her own, at her wage',
      bobs,
      { employees: ['cy'] },
      ['General labor|3h 20m|150', 'Tiling|40m|20'],
      [running],
    ],
    [
      'an admin who does not see what the holiday pays',
      { ...bobs, adminIds: [ann], employeeAccess: { wages: false } },
      { range: holiday },
      ['General labor|0m|', 'Tiling|1h 40m|'],
      [],
    ],
  ])('%s', async (_, company, choice, lines, gaps) => {
    if (company.adminIds) {
      // Being an admin is also set on the server, beside the company object in the app's store,
      // and has to settle before the hours are loaded.
      await stored.database.ref(`CompaniesUsers/${company.pin}/${ann}/isAdmin`).set(true);
      await server.idle();
    }
    dispatch({ type: ActionTypes.CHANGE_COMPANY, company });
    dispatch(listenToWorkDayTasks());
    const members = company.pin === bobs.pin ? [ann, 'cy'] : ['cy'];
    // The wage of 30 goes with the unchanged company object of Bob alone; the admin case is a copy
    // of it, so Ann has no wage there. For the member it gives 3h 20m at 30, or 100, plus the
    // holiday's 50.
    const employees = Object.fromEntries(
      members.map((id) => [id, { id, name: id, ...(id === ann && company === bobs && { wage: '30' }) }]),
    );
    dispatch({ type: ActionTypes.EMPLOYEE_REQUEST_SUCCESS, employees });
    // The lines are named after the task titles, so these must be loaded first.
    await soon(() => expect(getState().workDayTasks.cache.has('tile')).toBe(true));
    // The default week leaves out the holiday on the 12th. The choice is spread last, so a case
    // can bring its own range.
    const range = { start: '2024-03-04', end: '2024-03-10' };
    const labor = await dispatch(loadLaborHours({ range, employees: [], jobs: [], taxable: false, ...choice }));
    const printed = labor.lines.map((item) => `${item.description}|${item.quantity}|${item.subtotal}`);
    expect({ lines: printed, gaps: labor.gaps }).toEqual({ lines, gaps });
  });
});
