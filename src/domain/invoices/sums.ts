import { roundMoney } from '../pay/money';
import type { InvoiceLineItem, InvoiceSettings, InvoiceTotals } from '../records/invoice';

/** `taxAmount` is the rate in percent. What is no number counts as 0. The total is that of the amounts as they are shown. */
export function getInvoiceTotals(
  lineItems: readonly InvoiceLineItem[] | undefined,
  taxAmount: string,
  currency: string | undefined,
): InvoiceTotals {
  const items = lineItems ?? [];
  const subtotal = roundMoney(sumOf(items), currency);
  const tax = roundMoney((sumOf(items.filter(({ taxable }) => taxable)) * toAmount(taxAmount)) / 100, currency);
  return { subtotal, tax, total: subtotal + tax };
}

/** Labour that was loaded without the right to wages still waits for its amount. */
export const isPriced = ({ subtotal }: InvoiceLineItem): boolean => subtotal !== '';

export function getLineItemAmount({ subtotal }: InvoiceLineItem): number {
  return toAmount(subtotal);
}

/** The rate that a line bears, as in "6.5%". */
export function getTaxPercentText({ taxable }: InvoiceLineItem, taxAmount: string): string {
  return `${(taxable && taxAmount) || 0}%`;
}

export function getTaxLabel({ taxLabel }: Pick<InvoiceSettings, 'taxLabel'>): string {
  return taxLabel || 'Tax';
}

/** The titles of the columns of the line items. */
export function getLineItemHeaders(settings: Pick<InvoiceSettings, 'taxLabel'>): [string, string, string, string] {
  return ['Description', 'Quantity', getTaxLabel(settings), 'Subtotal'];
}

const sumOf = (items: readonly InvoiceLineItem[]) => items.reduce((sum, item) => sum + getLineItemAmount(item), 0);

const toAmount = (text: string) => (Number.isFinite(Number(text)) ? Number(text) : 0);
