import { getAddressLines, getGeneralValue, getPrintedFields } from '@/domain/invoices/fields';
import {
  getInvoiceTotals,
  getLineItemAmount,
  getLineItemHeaders,
  getTaxLabel,
  getTaxPercentText,
  isPriced,
} from '@/domain/invoices/sums';
import { formatDocumentMoney } from '@/domain/pay/money';
import type { InvoiceField, InvoiceLineItem, InvoiceSettings } from '@/domain/records/invoice';
import type { SentInvoice } from '../invoiceRequest';
import { pace } from '../pace';
import { colors } from './colors';
import { createPaper, drawRing, drawRule, drawWordmark, MARGIN, type Paper, STRIP, wordmarkWidth } from './paper';
import type { Line, TextStyle } from './typesetter';

const PAGE_WIDTH = 612;
const RIGHT = PAGE_WIDTH - MARGIN;
/** Where the client's address and the sums begin. */
const SECOND_HALF = 326;
const HALF_WIDTH = 246;
const DESCRIPTION_WIDTH = 270;
/** Where the columns of figures end. */
const ENDS = { quantity: 392, tax: 472, subtotal: RIGHT };
const BAND = 26;
const ROW = 30;

export async function drawInvoice(invoice: SentInvoice, currency: string): Promise<Buffer> {
  const { settings, lineItems } = invoice;
  const paper = createPaper(`Invoice ${getGeneralValue(settings, 'invoiceNumber')}`.trim(), 'portrait', drawFooter);
  await drawHead(paper, getPrintedFields(settings.generalDetails));
  await drawParties(paper, settings);
  if (!paper.fits(BAND + 2 * ROW)) paper.addPage();
  drawBand(paper, settings);
  for (const [index, item] of lineItems.entries()) {
    // The sums never stand alone on a page.
    await drawLineItem(paper, item, settings, currency, index === lineItems.length - 1 ? sumsHeight(settings) : 0);
  }
  drawSums(paper, invoice, currency);
  return paper.finish();
}

async function drawHead(paper: Paper, details: readonly InvoiceField[]): Promise<void> {
  const { doc, text } = paper;
  const titleStyle = { size: 10, color: colors.textMeta };
  const valueStyle = { size: 10, weight: 'semibold' } as const;
  const leading = 16;
  let titleWidth = 0;
  for (const { title } of details) {
    titleWidth = Math.min(160, Math.max(titleWidth, Math.ceil(text.width(title, titleStyle)) + 1));
    await pace();
  }
  const valuesLeft = MARGIN + titleWidth + 20;
  const rows: [title?: Line, value?: Line][] = [];
  for (const { title, value } of details) {
    rows.push(...sideBySide(text.wrap(title, titleWidth, titleStyle), text.wrap(value, 450 - valuesLeft, valueStyle)));
    await pace();
  }

  const end = Math.max(170, 92 + rows.length * leading + 30);
  doc.rect(0, STRIP, PAGE_WIDTH, Math.min(end, paper.bottom + 8) - STRIP).fill(colors.bg);
  drawRing(paper, RIGHT - 53, 88, 43, colors.borderLight);
  text.draw('Invoice', MARGIN, 76, { size: 34, weight: 'heavy' });
  paper.y = 92;
  for (const [title, value] of rows) {
    await nextLine(paper, leading);
    if (title) text.draw(title, MARGIN, paper.y, titleStyle);
    if (value) text.draw(value, valuesLeft, paper.y, valueStyle);
  }
  paper.y = (paper.page === 1 ? end : paper.y) + 22;
}

interface AddressLine {
  line: Line;
  isFirst: boolean;
}

const ADDRESS = { first: { size: 13, weight: 'heavy' }, rest: { size: 10, color: colors.textMeta } } as const;

/** The sender, and the client beside it; a client alone stands at the start. */
async function drawParties(paper: Paper, { yourDetails, clientDetails }: InvoiceSettings): Promise<void> {
  const blocks: AddressLine[][] = [];
  for (const address of [yourDetails, clientDetails].map(getAddressLines).filter(({ length }) => length > 0)) {
    const block: AddressLine[] = [];
    for (const [index, value] of address.entries()) {
      const lines = paper.text.wrap(value, HALF_WIDTH, index === 0 ? ADDRESS.first : ADDRESS.rest);
      block.push(...lines.map((line) => ({ line, isFirst: index === 0 })));
      await pace();
    }
    blocks.push(block);
  }
  let wasFirst = true;
  for (const row of sideBySide(blocks[0] ?? [], blocks[1] ?? [])) {
    await nextLine(paper, wasFirst ? 17.5 : 14.5);
    for (const [index, cell] of row.entries()) {
      if (cell)
        paper.text.draw(
          cell.line,
          index === 0 ? MARGIN : SECOND_HALF,
          paper.y,
          cell.isFirst ? ADDRESS.first : ADDRESS.rest,
        );
    }
    wasFirst = row.some((cell) => cell?.isFirst);
  }
  if (blocks.length > 0) paper.y += 32;
}

function drawBand(paper: Paper, settings: InvoiceSettings): void {
  const { doc, text } = paper;
  const [description, quantity, tax, subtotal] = getLineItemHeaders(settings);
  const style = { size: 9, weight: 'semibold', color: colors.white, align: 'right' } as const;
  const baseline = paper.y + 16;
  doc.rect(0, paper.y, PAGE_WIDTH, BAND).fill(colors.darkGrey);
  text.draw(description, MARGIN, baseline, { ...style, align: 'left' });
  text.draw(quantity, ENDS.quantity, baseline, style);
  text.draw(text.shorten(tax, ENDS.tax - ENDS.quantity - 8, style), ENDS.tax, baseline, style);
  text.draw(subtotal, ENDS.subtotal, baseline, style);
  paper.y += BAND;
}

const DESCRIPTION = { size: 10.5, weight: 'semibold' } as const;
const FIGURE = { size: 10.5, align: 'right' } as const;
const DATES = { size: 8.5, color: colors.textMeta };
const LEADING = { line: 14, dates: 11 };

/** `following` is the height of what must stay on one page with the item. */
async function drawLineItem(
  paper: Paper,
  item: InvoiceLineItem,
  settings: InvoiceSettings,
  currency: string,
  following: number,
): Promise<void> {
  const { text } = paper;
  const rows = sideBySide(
    text.wrap(item.description, DESCRIPTION_WIDTH, DESCRIPTION),
    text.wrap(item.quantity, ENDS.quantity - MARGIN - DESCRIPTION_WIDTH - 8, FIGURE),
  );
  const turnPage = () => {
    paper.addPage();
    drawBand(paper, settings);
  };
  const height = ROW + (rows.length - 1) * LEADING.line + (item.date ? LEADING.dates : 0) + following;
  // What no page could hold begins here and runs on.
  if (!paper.fits(MARGIN + BAND + height <= paper.bottom ? height : 2 * ROW)) turnPage();

  paper.y += 4;
  const first = paper.y + LEADING.line;
  const amount = isPriced(item) ? formatDocumentMoney(getLineItemAmount(item), currency) : '-';
  drawFitted(paper, getTaxPercentText(item, settings.taxAmount), ENDS.tax, first, 72, {
    ...FIGURE,
    color: colors.textMeta,
  });
  drawFitted(paper, amount, ENDS.subtotal, first, 92, { ...FIGURE, weight: 'semibold' });
  for (const [description, quantity] of rows) {
    if (!paper.fits(LEADING.line)) {
      turnPage();
      paper.y += 4;
    }
    paper.y += LEADING.line;
    if (description) text.draw(description, MARGIN, paper.y, DESCRIPTION);
    if (quantity) text.draw(quantity, ENDS.quantity, paper.y, FIGURE);
    await pace();
  }
  if (item.date) {
    text.draw(text.shorten(item.date, DESCRIPTION_WIDTH, DATES), MARGIN, paper.y + 13, DATES);
    paper.y += LEADING.dates;
  }
  paper.y += 12;
  drawRule(paper, 0, PAGE_WIDTH, paper.y);
}

const SUM = 25;
const DUE = { width: 270, height: 40, padding: 12 };

const sumsHeight = ({ taxAmount }: InvoiceSettings) => 10 + (taxAmount ? 2 : 1) * SUM + 6 + DUE.height;

function drawSums(paper: Paper, { settings, lineItems }: SentInvoice, currency: string): void {
  const { doc, text } = paper;
  const { subtotal, tax, total } = getInvoiceTotals(lineItems, settings.taxAmount, currency);
  const sums: [string, number][] = [['Subtotal', subtotal]];
  if (settings.taxAmount) sums.push([getTaxLabel(settings), tax]);
  if (!paper.fits(sumsHeight(settings))) paper.addPage();

  paper.y += 10;
  const titleStyle = { size: 10.5, color: colors.textMeta };
  for (const [index, [title, amount]] of sums.entries()) {
    if (index > 0) drawRule(paper, SECOND_HALF, RIGHT, paper.y);
    text.draw(text.shorten(title, 140, titleStyle), SECOND_HALF, paper.y + 16, titleStyle);
    drawFitted(paper, formatDocumentMoney(amount, currency), RIGHT, paper.y + 16, 100, {
      ...FIGURE,
      weight: 'semibold',
    });
    paper.y += SUM;
  }
  paper.y += 6;
  doc.roundedRect(SECOND_HALF - DUE.padding, paper.y, DUE.width, DUE.height, 10).fill(colors.highlight);
  text.draw('Amount due', SECOND_HALF, paper.y + 24, { size: 10.5, weight: 'semibold', color: colors.white });
  const dueStyle = { size: 18, weight: 'heavy', color: colors.white, align: 'right' } as const;
  drawFitted(paper, formatDocumentMoney(total, currency), RIGHT, paper.y + 26, 170, dueStyle);
}

function drawFooter(paper: Paper, isLast: boolean): void {
  const height = 16;
  drawWordmark(paper, (PAGE_WIDTH - wordmarkWidth(height)) / 2, 748, height);
  if (isLast && paper.page === 1) return;
  paper.text.draw(`Page ${paper.page}`, RIGHT, 760, { size: 7.5, color: colors.textMeta, align: 'right' });
}

/** A figure is never cut or wrapped: it gets smaller. */
function drawFitted({ text }: Paper, figure: string, x: number, y: number, room: number, style: TextStyle): void {
  text.draw(figure, x, y, { ...style, size: style.size * Math.min(1, room / text.width(figure, style)) });
}

/** Moves on to the next baseline, which may be on a new page. */
async function nextLine(paper: Paper, leading: number): Promise<void> {
  if (!paper.fits(leading)) paper.addPage();
  paper.y += leading;
  await pace();
}

function sideBySide<Item>(left: readonly Item[], right: readonly Item[]): [Item | undefined, Item | undefined][] {
  return Array.from({ length: Math.max(left.length, right.length) }, (_, index) => [left[index], right[index]]);
}
