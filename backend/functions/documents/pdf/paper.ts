import { buffer } from 'node:stream/consumers';
import PDFDocument from 'pdfkit';
import { LETTERS } from '@/domain/platform/wordmark';
import { colors } from './colors';
import { createTypesetter, type Typesetter } from './typesetter';

// Measures are points, on US Letter.

export const MARGIN = 40;
/** Kept free for the footer. */
const FOOT = 60;

export type Layout = 'portrait' | 'landscape';

/** A document that is filled from top to bottom. */
export interface Paper {
  doc: PDFKit.PDFDocument;
  text: Typesetter;
  /** Where the free part of the page begins. */
  y: number;
  /** Of the page that is being filled. */
  page: number;
  layout: Layout;
  /** The edges of the room for content. */
  right: number;
  bottom: number;
  addPage(layout?: Layout): void;
  fits(height: number): boolean;
  finish(): Promise<Buffer>;
}

export const contentWidth = (layout: Layout) => (layout === 'portrait' ? 612 : 792) - 2 * MARGIN;

/** `drawFooter` runs when a page is left, so that no page has to be kept in memory. */
export function createPaper(title: string, layout: Layout, drawFooter: (paper: Paper, isLast: boolean) => void): Paper {
  // A default font would be parsed anew whenever it is chosen by name.
  const doc = new PDFDocument({
    font: '',
    autoFirstPage: false,
    lang: 'en',
    info: { Title: title, Creator: 'Ovanto' },
  });
  const written = buffer(doc);
  const paper: Paper = {
    doc,
    text: createTypesetter(doc),
    y: 0,
    page: 0,
    layout,
    right: 0,
    bottom: 0,
    addPage(next = paper.layout) {
      if (paper.page > 0) drawFooter(paper, false);
      const { page } = doc.addPage({ size: 'LETTER', layout: next, margin: 0 });
      paper.page++;
      paper.layout = next;
      paper.y = MARGIN;
      paper.right = page.width - MARGIN;
      paper.bottom = page.height - FOOT;
    },
    fits: (height) => paper.y + height <= paper.bottom,
    finish() {
      drawFooter(paper, true);
      doc.end();
      return written;
    },
  };
  paper.addPage();
  doc.rect(0, 0, doc.page.width, STRIP).fill(colors.highlight);
  return paper;
}

/** The height of the strip on top of the first page. */
export const STRIP = 6;

export function drawRule(
  { doc }: Paper,
  from: number,
  to: number,
  y: number,
  color: string = colors.borderLight,
  width = 0.5,
): void {
  doc.moveTo(from, y).lineTo(to, y).lineWidth(width).stroke(color);
}

/** The ring with its hand. `radius` is that of the middle of its line. */
export function drawRing({ doc }: Paper, x: number, y: number, radius: number, color: string): void {
  const reach = radius * Math.SQRT1_2;
  doc
    .save()
    .lineWidth(radius * 0.45)
    .lineCap('round');
  doc
    .circle(x, y, radius)
    .moveTo(x, y)
    .lineTo(x + reach, y - reach)
    .stroke(color);
  doc.restore();
}

const WORDMARK = { width: 443, height: 86 };

export const wordmarkWidth = (height: number) => (height * WORDMARK.width) / WORDMARK.height;

export function drawWordmark(paper: Paper, x: number, top: number, height: number): void {
  const { doc } = paper;
  const side = WORDMARK.height;
  doc
    .save()
    .translate(x, top)
    .scale(height / side);
  doc.roundedRect(0, 0, side, side, side / 4).fill(colors.highlight);
  drawRing(paper, side / 2, side / 2, 23.5, colors.white);
  doc.path(LETTERS).fill(colors.black).restore();
}
