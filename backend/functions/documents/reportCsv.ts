import { csvCell, csvTextCell } from '@/domain/exports/cells';
import { pace } from './pace';
import type { Report } from './report';

/** Tells spreadsheets that the text is UTF-8. */
const BYTE_ORDER_MARK = '\uFEFF';

/** The sections one under the other, each with its title. */
export async function writeReportCsv({ company, period, created, filters, sections }: Report): Promise<Buffer> {
  const head = [
    ['Timesheet report', company.name],
    ['Period', period],
    ['Includes', ...filters],
    ['Created', created],
  ];
  // Strict parsers want as many cells in every line.
  const width = Math.max(...head.map(({ length }) => length), ...sections.map(({ headers }) => headers.length));
  const toLine = (cells: readonly string[]) => `${cells.join()}${','.repeat(width - cells.length)}\r\n`;

  const lines = head.map((cells) => toLine(cells.map(csvTextCell)));
  for (const { title, headers, rows, total } of sections) {
    const body: string[] = [];
    for (const row of rows()) {
      body.push(toLine(row));
      await pace();
    }
    if (body.length === 0) continue;
    const titles = headers.map((header) => csvCell(header.title));
    lines.push(toLine(['']), toLine([csvCell(title)]), toLine(titles), body.join(''), total ? toLine(total) : '');
  }
  return Buffer.from(BYTE_ORDER_MARK + lines.join(''));
}
