import type { ExportHeader } from '@/domain/exports/headers';
import { pace } from '../pace';
import { MARGIN } from './paper';
import type { Weight } from './fonts';
import type { Typesetter } from './typesetter';

export const PADDING = 5;
export const HEADER_SIZE = 7.5;
/** The bar of a share, and the room for its percentage. */
export const BAR = { width: 60, height: 4, label: 33 };

export interface Column extends ExportHeader {
  /** Texts stand left and may wrap; figures stand right and are never cut. */
  isText: boolean;
  weight: Weight;
  left: number;
  width: number;
}

export interface TableContent {
  headers: readonly ExportHeader[];
  rows: readonly (readonly string[])[];
  total?: readonly string[];
}

/** What people typed, and so may be of any length. */
const NAMES = ['name', 'employee', 'job', 'task', 'policy', 'holiday'];
const TEXTS = [...NAMES, 'date', 'id', 'type'];
const NARROWEST_NAME = 60;

/**
 * Each column gets its widest cell, and the rest of the width is shared by `flex`. When there is too little, the widest
 * names wrap; only when that does not help either, the letters get smaller.
 */
export async function fitColumns(
  text: Typesetter,
  { headers, rows, total }: TableContent,
  room: number,
): Promise<{ columns: Column[]; size: number }> {
  const size = headers.length >= 10 ? 7.5 : 8.5;
  const nameColumn = headers.findIndex(({ value }) => NAMES.includes(value));
  const columns: Column[] = [];
  for (const [index, header] of headers.entries()) {
    const weight = index === nameColumn || index === headers.length - 1 ? 'semibold' : 'regular';
    let widest = Math.max(
      text.width(header.title, { size: HEADER_SIZE, weight: 'semibold' }),
      text.width(total?.[index] ?? '', { size, weight: 'heavy' }),
      header.value === 'share' ? BAR.width + BAR.label : 0,
    );
    for (const cell of new Set(rows.map((row) => row[index] ?? ''))) {
      widest = Math.max(widest, text.width(cell, { size, weight }));
      await pace();
    }
    columns.push({
      ...header,
      isText: TEXTS.includes(header.value),
      weight,
      left: 0,
      width: Math.ceil(widest) + 2 * PADDING,
    });
  }

  narrowNames(columns, room);
  const scale = Math.min(1, room / sumOf(columns, 'width'));
  const spare = Math.max(0, room - sumOf(columns, 'width')) / sumOf(columns, 'flex');
  let left = MARGIN;
  for (const column of columns) {
    column.left = left;
    column.width = column.width * scale + column.flex * spare;
    left += column.width;
  }
  return { columns, size: size * scale };
}

function narrowNames(columns: readonly Column[], room: number): void {
  const names = columns.filter(({ value }) => NAMES.includes(value)).sort((a, b) => a.width - b.width);
  let left = room - sumOf(columns, 'width') + sumOf(names, 'width');
  for (const [index, column] of names.entries()) {
    column.width = Math.min(column.width, Math.max(NARROWEST_NAME, left / (names.length - index)));
    left -= column.width;
  }
}

const sumOf = (columns: readonly Column[], measure: 'width' | 'flex') =>
  columns.reduce((sum, column) => sum + column[measure], 0);
