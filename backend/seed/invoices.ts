import { DAY_MS } from '@/domain/dates/dates';
import { invoiceNumberFromClientId } from '@/domain/invoices/fields';
import { DEFAULT_INVOICE_SETTINGS, initInvoiceSettings, withValues } from '@/domain/invoices/settings';
import type { Invoice, InvoiceSettings } from '@/domain/records/invoice';
import { OWNER } from './people';
import { clients } from './work';

/** What the owner's next invoice starts from. */
export const invoiceSettings: InvoiceSettings = {
  ...DEFAULT_INVOICE_SETTINGS,
  yourDetails: withValues(DEFAULT_INVOICE_SETTINGS.yourDetails, {
    businessName: 'Northside Roofing',
    name: OWNER.name,
    address1: '52 Foundry Road',
    address2: 'Portland, OR 97217',
    phoneNumber: '503-555-0100',
    email: OWNER.email,
  }),
  taxLabel: 'Sales tax',
  taxAmount: '6.5',
};

interface Row extends Pick<Invoice, 'client' | 'status' | 'createdBy'> {
  daysAgo: number;
  lines: [description: string, quantity: string, subtotal: string, taxable: boolean][];
}

const rows: Row[] = [
  {
    client: 'demo-harbour',
    status: 'sent',
    createdBy: OWNER.uid,
    daysAgo: 16,
    lines: [
      ['Strip old roof', '118h', '8024', false],
      ['Architectural shingles, charcoal', '96 bundles', '3744', true],
      ['Underlayment and ridge vents', '14 rolls', '1092', true],
      ['Scaffold hire, front building', '2 weeks', '860', true],
    ],
  },
  {
    client: 'demo-fisher',
    status: 'saved',
    createdBy: 'demo-ines',
    daysAgo: 9,
    lines: [
      ['Repair of the chimney flashing', '7h 30m', '525', false],
      ['Lead sheet and sealant', '1', '148.5', true],
    ],
  },
  {
    client: 'demo-school',
    status: 'draft',
    createdBy: 'demo-marcus',
    daysAgo: 2,
    lines: [
      ['Framing', '42h', '3108', false],
      ['Rafters, 2 x 10', '36', '1386', true],
    ],
  },
];

export function makeInvoices(now: number): Invoice[] {
  return rows.map(({ daysAgo, lines, ...row }) => {
    const id = `${row.client}-invoice`;
    const createdAt = now - daysAgo * DAY_MS;
    const client = clients.find((one) => one.id === row.client);
    const settings = initInvoiceSettings(invoiceSettings, client, createdAt);
    const invoiceNumber = invoiceNumberFromClientId(row.client, row.status === 'draft' ? undefined : 0);
    // An invoice has no line for the city, so its author writes it as the owner does.
    const town = client && `${client.city}, ${client.state} ${client.postalCode}`;
    return {
      ...row,
      id,
      createdAt,
      settings: {
        ...settings,
        clientDetails: withValues(settings.clientDetails, { address2: town, postalCode: '', state: '', country: '' }),
        generalDetails: withValues(settings.generalDetails, { invoiceNumber }),
      },
      lineItems: lines.map(([description, quantity, subtotal, taxable], index) => ({
        id: `${id}-${index + 1}`,
        description,
        quantity,
        subtotal,
        taxable,
      })),
    };
  });
}
