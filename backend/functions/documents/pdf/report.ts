import { pace } from '../pace';
import type { Report } from '../report';
import { colors } from './colors';
import { createPaper, drawWordmark, MARGIN, type Paper } from './paper';
import { drawSummary } from './summary';
import { drawTable, layoutOf, type Table } from './table';

const BETWEEN = '  ·  ';
/** More of a name than its cell could show is not even measured. */
const LONGEST_CELL = 400;

export async function drawReport(report: Report): Promise<Buffer> {
  const tables: Table[] = [];
  for (const section of report.sections) {
    const rows: string[][] = [];
    for (const row of section.rows()) {
      rows.push(row.map((cell) => cell.slice(0, LONGEST_CELL)));
      await pace();
    }
    if (rows.length > 0) tables.push({ ...section, rows });
  }

  const title = `Timesheet report of ${report.company.name}, ${report.period}`;
  const paper = createPaper(title, layoutOf(tables[0]?.headers ?? []), (page) => drawFooter(page, report));
  drawHead(paper, report);
  drawSummary(paper, report);
  for (const table of tables) await drawTable(paper, table);
  if (tables.length === 0) {
    paper.text.draw('There is nothing to report for this period.', MARGIN, paper.y + 24, {
      size: 10,
      color: colors.textMeta,
    });
  }
  return paper.finish();
}

function drawHead(paper: Paper, { company, period, filters }: Report): void {
  const { text, right } = paper;
  const periodStyle = { size: 13, weight: 'semibold', align: 'right' } as const;
  const filterStyle = { size: 8.5, color: colors.textMeta, align: 'right' } as const;
  // One by one, so that they keep their order whatever their script.
  let left = right;
  for (const [index, filter] of filters.toReversed().entries()) {
    for (const part of index > 0 ? [BETWEEN, filter] : [filter]) {
      const line = text.shorten(part, 110, filterStyle);
      text.draw(line, left, 71, filterStyle);
      left -= text.width(line, filterStyle);
    }
  }
  text.draw(period, right, 56, periodStyle);

  const room = Math.min(left, right - text.width(period, periodStyle)) - MARGIN - 20;
  const name = company.name.slice(0, LONGEST_CELL);
  const size = Math.max(14, Math.min(24, Math.floor(room / text.width(name, { size: 1, weight: 'heavy' }))));
  const nameStyle = { size, weight: 'heavy' } as const;
  text.draw('Timesheet report', MARGIN, 46, { size: 10, weight: 'semibold', color: colors.highlight });
  text.draw(text.shorten(name, room, nameStyle), MARGIN, 71, nameStyle);
  paper.y = 88;
}

function drawFooter(paper: Paper, { company, period, created }: Report): void {
  const { text, right, bottom, page } = paper;
  const style = { size: 7.5, color: colors.textMeta };
  const baseline = bottom + 28;
  const name = text.shorten(company.name, 150, style);
  const dates = ['', period, `Created ${created}`].join(BETWEEN);
  const left = (MARGIN + right - text.width(name, style) - text.width(dates, style)) / 2;
  drawWordmark(paper, MARGIN, baseline - 9, 12);
  text.draw(name, left, baseline, style);
  text.draw(dates, left + text.width(name, style), baseline, style);
  text.draw(`Page ${page}`, right, baseline, { ...style, align: 'right' });
}
