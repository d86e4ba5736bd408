/*
 * Checks the invoice rules without a database: sums, numbers, address lines, and above all the
 * three-way merges. Those compare what an editor opened with what was saved, and lay only the
 * difference over a third state, either the stored invoice or the settings for the next one. Most
 * cases start from the shared default settings and change a few values, so line ids stay equal
 * between the states unless a test sets its own.
 */
import { getAddressLines, invoiceNumberFromClientId } from './fields';
import type { Invoice, InvoiceField, InvoiceFieldType, InvoiceLineItem, InvoiceSettings } from '../records/invoice';
import { mergeInvoice, PRICE, rememberChanges } from './merge';
import { DEFAULT_INVOICE_SETTINGS, getClientChanges, withValues } from './settings';
import { getInvoiceTotals } from './sums';

const line = (subtotal: string, taxable = true) => ({ id: '', description: '', quantity: '', subtotal, taxable });

// In the last row only -10.10 is taxed: 5% is -0.505, rounded to -0.51, and 89.9 - 0.51 gives
// 89.39. The total is a plain sum of rounded amounts, hence the comparison with a tolerance.
test.each([
  [[line('10'), line('5.5'), line('4', false)], '20', [19.5, 3.1, 22.6]],
  [[line('10'), line(''), line('Infinity'), line('-2')], '', [8, 0, 8]],
  [undefined, '20', [0, 0, 0]],
  [[line('100', false), line('-10.10')], '5', [89.9, -0.51, 89.39]],
])('only taxable lines bear tax, only numbers count, and the amounts add up (%#)', (lines, rate, expected) => {
  expect(Object.values(getInvoiceTotals(lines, rate, 'USD'))).toEqual(
    expected.map((amount) => expect.closeTo(amount, 9)),
  );
});

// A count of 0 is a real count and gives 0001; only undefined makes a draft. Padding never cuts,
// so 9999 runs on to five digits.
test.each([
  ['qw3rty9z-more', undefined, 'QW3RTY9Z-DRAFT'],
  ['qw3rty9z-more', 0, 'QW3RTY9Z-0001'],
  ['short', 9999, 'SHORT-10000'],
])('the invoice of %s after %s others is %s', (client, count, number) => {
  expect(invoiceNumberFromClientId(client, count)).toBe(number);
});

test('postal code, state and country share a line of the address, as far as they stand together', () => {
  const { clientDetails } = DEFAULT_INVOICE_SETTINGS;
  const region = { postalCode: '97209', state: 'OR', country: 'US' };
  const fields = withValues(clientDetails, { name: 'Ruth Adler', address1: '18 Wharf Street', ...region });
  expect(getAddressLines(fields)).toEqual(['Ruth Adler', '18 Wharf Street', '97209, OR, US']);
  const [moved] = fields.filter(({ type }) => type === 'state');
  // With the state moved to the front, the name and street part it from the other two, and only
  // postal code and country are still neighbours. Empty lines do not part them, since they are
  // dropped first.
  const reordered = [moved!, ...fields.filter((field) => field !== moved)];
  expect(getAddressLines(reordered)).toEqual(['OR', 'Ruth Adler', '18 Wharf Street', '97209, US']);
});

test("only the client lines that were changed go into the client's record", () => {
  const opened = withValues(DEFAULT_INVOICE_SETTINGS.clientDetails, { name: 'Old name', state: 'OR' });
  const custom = { id: 'c', title: 'Gate', value: '4', type: 'custom', visible: true } as const;
  // A cleared state must be reported as "", or the client's record would keep "OR". The custom
  // line has no place in that record and is left out.
  const saved = [...withValues(opened, { state: '', email: 'ruth@clients.test' }), custom];
  expect(getClientChanges(opened, saved)).toEqual({ state: '', email: 'ruth@clients.test' });
});

test('the next invoice gets what was corrected in an old one, and keeps all that has changed since that one', () => {
  const field = (id: string, type: InvoiceFieldType, value: string): InvoiceField => ({
    id,
    type,
    title: id,
    value,
    visible: true,
  });
  const settings = (phone: InvoiceField, account: string, taxAmount: string): InvoiceSettings => ({
    ...DEFAULT_INVOICE_SETTINGS,
    yourDetails: [phone, field('account', 'custom', account)],
    clientDetails: [field('client', 'name', 'Ruth')],
    taxAmount,
  });
  const old = settings(field('phone', 'phoneNumber', '555'), 'closed', '19');
  const corrected = settings(field('phone', 'phoneNumber', '777'), 'closed', '19');
  // The phone line has another id here, so it can only be matched by its type. The custom account
  // line is matched by its id, which is the same in all three.
  const next = settings(field('other id', 'phoneNumber', '555'), 'open', '20');
  const valuesOf = ({ yourDetails, taxAmount }: InvoiceSettings) => [
    ...yourDetails.map(({ value }) => value),
    taxAmount,
  ];
  const remembered = rememberChanges(next, old, corrected);
  // Only the phone differs between the old and the corrected invoice. The account and the rate
  // were the same in both, so the newer "open" and "20" stay.
  expect(valuesOf(remembered)).toEqual(['777', 'open', '20']);
  expect(remembered.clientDetails).toEqual(next.clientDetails);

  // Whoever has none yet takes over a colleague's details, but only by saving them.
  const start = (saved: Partial<InvoiceSettings>) =>
    valuesOf(rememberChanges(DEFAULT_INVOICE_SETTINGS, old, saved)).filter(Boolean);
  // The default details are all empty, so both saved lines count as added, though they equal the
  // opened ones. The rate of 19 was not changed and does not come along.
  expect(start({ yourDetails: old.yourDetails })).toEqual(['555', 'closed']);
  expect(start({ taxAmount: '20' })).toEqual(['20']);
});

test('a price keeps its quantity when two people change a line item at once', () => {
  const invoice = (changes: Partial<InvoiceLineItem>): Invoice => ({
    id: 'invoice',
    client: 'ruth',
    createdAt: 1,
    createdBy: 'ann',
    status: 'draft',
    settings: DEFAULT_INVOICE_SETTINGS,
    lineItems: [{ ...line('40'), quantity: '2 h', ...changes }],
  });
  const stored = invoice({ subtotal: '90', description: 'Paint' });
  // Quantity and subtotal move as a pair: changing 2 h to 3 h brings back the editor's 40 over the
  // stored 90. The description is outside the pair, so "Paint" survives.
  const merged = mergeInvoice(stored, invoice({}), invoice({ quantity: '3 h' }), PRICE);
  expect(merged).toEqual(invoice({ quantity: '3 h', description: 'Paint' }));
  // What is typed while the answer to a save is on its way stays.
  const typed = invoice({ subtotal: '70' });
  // Here the typed state takes the place of the stored one, and no pair is passed. The answer's
  // subtotal is still the opened 40, so the typed 70 stays beside the new quantity.
  expect(mergeInvoice(typed, invoice({}), merged)).toEqual(invoice({ ...merged.lineItems?.[0], subtotal: '70' }));
});
