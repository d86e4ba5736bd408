import { NONE } from '@/domain/exports/cells';
import type { ExportHeader } from '@/domain/exports/headers';
import { pace } from '../pace';
import { colors } from './colors';
import { BAR, type Column, fitColumns, HEADER_SIZE, PADDING, type TableContent } from './columns';
import { contentWidth, drawRule, type Layout, MARGIN, type Paper } from './paper';
import type { Line } from './typesetter';

export interface Table extends TableContent {
  title: string;
  note?: string;
}

const GAP = 24;
const HEADER = 17;
/** The title, the air under it and the header. */
const HEAD = 6 + HEADER;
const ROW = 16;
const LEADING = 10;
const TOTAL = 19;
const NOTE = 14;
const MOST_LINES = 6;

export const layoutOf = (headers: readonly ExportHeader[]): Layout => (headers.length > 10 ? 'landscape' : 'portrait');

/** One section of a report, over as many pages as it takes. A row whose first cell is empty belongs to the one above. */
export async function drawTable(paper: Paper, table: Table): Promise<void> {
  const { title, rows, total, note } = table;
  const layout = layoutOf(table.headers);
  const grid: Grid = { paper, ...(await fitColumns(paper.text, table, contentWidth(layout))) };
  const ending = (total ? TOTAL : 0) + (note ? NOTE : 0);
  const heightAt = (index: number) => {
    const row = rows[index];
    return row ? heightOf(wrapRow(grid, row)) + (index === rows.length - 1 ? ending : 0) : 0;
  };

  const startsHere = layout === paper.layout && paper.fits(GAP + HEAD + heightAt(0) + heightAt(1) + heightAt(2));
  if (!startsHere) paper.addPage(layout);
  drawHead(grid, title, startsHere ? GAP : 0);
  let group = '';
  for (const [index, row] of rows.entries()) {
    group = row[0] || group;
    let cells = wrapRow(grid, row);
    if (!paper.fits(heightOf(cells) + (index === rows.length - 1 ? ending : 0))) {
      paper.addPage();
      drawHead(grid, title, 0, 'continued');
      cells = wrapRow(grid, [group, ...row.slice(1)]);
    }
    drawRow(grid, cells, rows[index + 1]?.[0] === '');
    await pace();
  }
  if (total) drawTotal(grid, total);
  if (!note) return;
  paper.text.draw(note, paper.right - PADDING, paper.y + 12, { size: 7.5, color: colors.textMeta, align: 'right' });
  paper.y += NOTE / 2;
}

interface Grid {
  paper: Paper;
  columns: readonly Column[];
  /** Of the letters. */
  size: number;
}

/** The lines of each cell. */
type Cells = (string | Line)[][];

function wrapRow({ paper: { text }, columns, size }: Grid, row: readonly string[]): Cells {
  return columns.map(({ isText, width, weight }, index) => {
    const [cell, room, style] = [row[index] ?? '', width - 2 * PADDING, { size, weight }];
    if (!isText || text.width(cell, style) <= room) return [cell];
    const lines = text.wrap(cell, room, style);
    const rest = lines.splice(MOST_LINES - 1).map((line) => line.text);
    return rest.length > 0 ? [...lines, text.shorten(rest.join(' '), room, style)] : lines;
  });
}

const heightOf = (cells: Cells) => ROW + (Math.max(...cells.map(({ length }) => length)) - 1) * LEADING;

function drawHead(grid: Grid, title: string, gap: number, addition = ''): void {
  const { paper, columns, size } = grid;
  const { doc, text } = paper;
  const titleStyle = { size: 12, weight: 'heavy' } as const;
  paper.y += gap || titleStyle.size;
  text.draw(title, MARGIN, paper.y, titleStyle);
  text.draw(addition, MARGIN + text.width(title, titleStyle) + 6, paper.y, { size: 8.5, color: colors.textMeta });
  paper.y += HEAD;
  doc.roundedRect(MARGIN, paper.y - HEADER, paper.right - MARGIN, HEADER, 3).fill(colors.darkGrey);
  const style = { size: Math.min(HEADER_SIZE, size), weight: 'semibold', color: colors.white } as const;
  for (const column of columns)
    text.draw(column.title, anchorOf(column), paper.y - 6, { ...style, align: alignOf(column) });
}

function drawRow({ paper, columns, size }: Grid, cells: Cells, goesOn: boolean): void {
  for (const [index, column] of columns.entries()) {
    for (const [number, line] of (cells[index] ?? []).entries()) {
      const cell = typeof line === 'string' ? line : line.text;
      const style = { size, weight: column.weight, color: colorOf(column, cell), align: alignOf(column) };
      paper.text.draw(line, anchorOf(column), paper.y + 11 + number * LEADING, style);
      if (column.value === 'share') drawBar(paper, anchorOf(column) - BAR.label - BAR.width, parseFloat(cell) / 100);
    }
  }
  paper.y += heightOf(cells);
  drawRule(paper, (goesOn && columns[1]?.left) || MARGIN, paper.right, paper.y);
}

function drawBar({ doc, y }: Paper, left: number, share: number): void {
  const [top, radius] = [y + (ROW - BAR.height) / 2, BAR.height / 2];
  doc.roundedRect(left, top, BAR.width, BAR.height, radius).fill(colors.lightGrey);
  doc.roundedRect(left, top, Math.max(BAR.height, BAR.width * share), BAR.height, radius).fill(colors.highlight);
}

function drawTotal({ paper, columns, size }: Grid, total: readonly string[]): void {
  paper.doc.rect(MARGIN, paper.y, paper.right - MARGIN, TOTAL).fill(colors.highlightFaded);
  drawRule(paper, MARGIN, paper.right, paper.y, colors.highlight, 1);
  for (const [index, column] of columns.entries()) {
    paper.text.draw(total[index] ?? '', anchorOf(column), paper.y + 12.5, {
      size,
      weight: 'heavy',
      align: alignOf(column),
    });
  }
  paper.y += TOTAL;
}

const anchorOf = ({ isText, left, width }: Column) => (isText ? left + PADDING : left + width - PADDING);

const alignOf = ({ isText }: Column): 'left' | 'right' => (isText ? 'left' : 'right');

const COLUMN_COLORS: Readonly<Record<string, string>> = {
  overtimeHours: colors.overtime,
  statHours: colors.holiday,
  timeOffHours: colors.timeOff,
  timeOffPaidDuration: colors.timeOff,
};

function colorOf({ isText, value }: Column, cell: string): string {
  const isNothing = cell === NONE || (!isText && !/[1-9]/.test(cell));
  return isNothing ? colors.empty : (COLUMN_COLORS[value] ?? colors.text);
}
