import type { Invoice, InvoiceField, InvoiceLineItem } from '@/domain/records/invoice';
import type { Client } from '../../embeddedFirebase/suite/types';
import { found, join } from '../companies/testCompany';
import { startTestServer } from '../shared/testServer';
import { createPaper } from './pdf/paper';
import { toPrintable, toRuns } from './pdf/runs';
import { post, readPdf } from './testDocuments';

const server = await startTestServer();
afterAll(server.stop);
const { accounts, database, firestore } = await import('../shared/firebase');

const { owner, pin } = await found(server.connect);
const [clerk, worker] = [await join(server.connect, owner), await join(server.connect, owner)];
await accounts.updateUser(clerk.uid, { emailVerified: true });
await database.ref(`CompaniesUsers/${pin}/${clerk.uid}/access`).set({ invoices: 'edit' });
await database.ref(`Companies/${pin}/currencyCode`).set('EUR');
await firestore.doc(`CompanyClients/${pin}/Clients/ruth`).set({ id: 'ruth', email: 'Ruth@example.com' });

const field = (type: InvoiceField['type'], value: string, visible = true) => ({
  id: type,
  title: type,
  value,
  type,
  visible,
});
const item = (description: string, subtotal: string, taxable = true): InvoiceLineItem => ({
  id: description,
  description,
  quantity: '1',
  subtotal,
  taxable,
});

const invoice: Invoice = {
  id: 'first',
  client: 'ruth',
  createdAt: 1,
  createdBy: clerk.uid,
  status: 'sent',
  settings: {
    yourDetails: [field('name', 'Olivia'), field('phoneNumber', 'private', false)],
    clientDetails: [field('name', 'Ruth')],
    generalDetails: [field('invoiceNumber', '../RUTH-0003')],
    taxLabel: 'VAT',
    taxAmount: '20',
  },
  lineItems: [item('Tiles', '1000'), item('Nails', '5.5'), item('Labor', '4', false)],
};

const ask = (person: Client, path: string, fields: object = {}) =>
  post(server.url, person.auth, `invoices/${path}`, { companyPin: pin, invoice, email: 'ruth@example.com', ...fields });

test('an invoice is mailed to its client with its sums, and without what is hidden', async () => {
  const { file, name, type, data } = await ask(clerk, 'send');
  expect(readPdf(file).map((page) => page.join('|'))).toEqual([
    [
      'Invoice|invoiceNumber|../RUTH-0003|Olivia|Ruth|Description|Quantity|VAT|Subtotal',
      '20%|€1,000.00|Tiles|1|20%|€5.50|Nails|1|0%|€4.00|Labor|1',
      'Subtotal|€1,009.50|VAT|€201.10|Amount due|€1,210.60',
    ].join('|'),
  ]);
  expect(name).toBe('Invoice-RUTH-0003.pdf');
  const [mail] = await server.messages();
  expect(mail).toMatchObject({ to: 'ruth@example.com', files: [{ name, type, data }] });
  expect(mail?.text).toContain('€1,210.60');
  expect(mail?.text).not.toContain('private');
});

test('a stranger hears of a few invoices, from people with a proven address, and no message besides', async () => {
  const client = async (id: string) => {
    const email = `${id}@strangers.test`;
    await firestore.doc(`CompanyClients/${pin}/Clients/${id}`).set({ id, email });
    const [words, own] = ['Buy now! '.repeat(50), 'Visit spam.test'];
    const yourDetails = [field('name', words), field('name', own), field('custom', own)];
    return { email, invoice: { ...invoice, client: id, settings: { ...invoice.settings, yourDetails } } };
  };
  const mailsTo = async (email: string) => (await server.messages()).filter(({ to }) => to === email);
  const [ann, bob] = [await client('ann'), await client('bob')];
  expect(await ask(owner, 'send', ann)).toMatchObject({ status: 400, error: 'email-not-verified' });
  expect(await mailsTo(ann.email)).toEqual([]);
  expect((await mailsTo(owner.email))[0]?.subject).toBe('Verify your e-mail address');

  for (let mail = 0; mail < 30; mail++) expect((await ask(clerk, 'send', bob)).status).toBe(200);
  expect(await ask(clerk, 'send', bob)).toMatchObject({ status: 429, error: 'too-many-mails' });
  const [mail, ...others] = await mailsTo(bob.email);
  expect(others).toHaveLength(29);
  expect(mail?.text.match(/Buy now/g)?.length).toBeLessThan(8);
  expect(mail?.text).not.toContain('spam.test');
});

test('a download mails nothing, and loses no word of texts that are longer than a page', async () => {
  const mails = (await server.messages()).length;
  const lineItems = [item('word '.repeat(900), '1'), ...Array.from({ length: 40 }, () => item('word', '1'))];
  const pages = readPdf((await ask(owner, 'download', { invoice: { ...invoice, lineItems } })).file);
  expect(pages.join().match(/word/g)).toHaveLength(940);
  expect(pages.length).toBeGreaterThan(2);
  for (const [index, page] of pages.entries())
    expect(page).toEqual(expect.arrayContaining(['Description', `Page ${index + 1}`]));
  expect(await server.messages()).toHaveLength(mails);
});

test.each<[string, Client, object, number, string]>([
  ['no right to invoices', worker, { invoice: { ...invoice, createdBy: worker.uid } }, 403, 'permission-denied'],
  ["a colleague's invoice", clerk, { invoice: { ...invoice, createdBy: pin } }, 403, 'permission-denied'],
  ['another company', owner, { companyPin: 'other' }, 403, 'permission-denied'],
  ['a stranger as the receiver', owner, { email: 'eve@example.com' }, 400, 'not-the-clients-email'],
  ['no address', owner, { email: undefined }, 400, 'invalid-email'],
  ['lines that are no list', owner, { invoice: { ...invoice, lineItems: 'x' } }, 400, 'invalid-invoice'],
])('refused: %s', async (_, person, fields, status, error) => {
  expect(await ask(person, 'send', fields)).toMatchObject({ status, error });
});

test.each([
  ['words and numbers keep their order in Arabic', 'عمر (حداد) 12', 'rtl', ['12', ' ', '(', 'حداد', ')', ' ', 'عمر']],
  ['Arabic digits are not turned round', 'رقم ١٢', 'rtl', ['١', '٢', ' ', 'رقم']],
  ['what no font has is marked', 'A山\u202e ฿5', 'ltr', ['A', '\uFFFD', ' THB 5']],
  ['emoji beside words are left out', '㊗️ 🛠️ Zoë 👩‍🔧 Ltd ©️ 1️⃣', 'ltr', ['Zoë Ltd © 1']],
  ['signs of pasted lists have others in their place', '● ✓ Roof ➢ ✗ ⌀ 20 \uF0B7', 'ltr', ['• √ Roof • × Ø 20 •']],
  ['units of one sign are spelled', '２０ ㎡ of slate，𝗯𝗹𝘂𝗲', 'ltr', ['20 m2 of slate,blue']],
] as const)('%s', (_, line, direction, runs) => {
  expect(toRuns(toPrintable(line), 'regular', direction).map(({ text }) => text)).toEqual(runs);
});

test('a double name that is too long breaks after its hyphen', () => {
  const { text } = createPaper('', 'portrait', () => {});
  const lines = text.wrap('Anna Hohenstein-Schwarzenfels', 90, { size: 10 });
  expect(lines.map((line) => line.text)).toEqual(['Anna', 'Hohenstein-', 'Schwarzenfels']);
});
