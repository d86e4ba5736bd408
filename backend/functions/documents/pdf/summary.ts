import { ExportFormats } from '@/domain/constants';
import { makeCellWriter } from '@/domain/exports/cells';
import type { Report } from '../report';
import { colors } from './colors';
import { MARGIN, type Paper } from './paper';

const HEIGHT = 60;
const RING = { x: MARGIN + 34, radius: 16, line: 6 };
const LABEL = { size: 8, color: colors.textMeta };
const DOT = 10;
const SMALLEST_GAP = 14;
const LARGEST_GAP = 34;

/** The kinds of time, each with the column that shows it. */
const KINDS = [
  { label: 'Regular', column: 'regularHours', sum: 'regularDuration', color: colors.highlight },
  { label: 'Overtime', column: 'overtimeHours', sum: 'overtimeDuration', color: colors.overtime },
  { label: 'Holiday', column: 'statHours', sum: 'statWorkedDuration', color: colors.holiday },
  { label: 'Paid time off', column: 'timeOffHours', sum: 'timeOffPaidDuration', color: colors.timeOff },
] as const;

interface Figure {
  label: string;
  value: string;
  /** Totals have none, and are larger. */
  dot?: string;
}

/** The totals at a glance. It shows no figure that the layout keeps out of the tables. */
export function drawSummary(paper: Paper, { company, totals, settings, sections }: Report): void {
  const write = makeCellWriter(company.locale, ExportFormats.PDF, settings.formatting.timeFormat);
  const shown = new Set(sections.flatMap(({ headers }) => headers.map(({ value }) => value)));
  const kinds = KINDS.filter(({ column, sum }) => shown.has(column) && totals[sum]);
  const hours: Figure[] = [
    ...(shown.has('totalHours') ? [{ label: 'Total hours', value: write.hours(totals.duration) }] : []),
    ...kinds.map(({ label, sum, color }) => ({ label, value: write.hours(totals[sum]), dot: color })),
  ];
  const pay =
    shown.has('totalPay') || shown.has('totalCost') ? [{ label: 'Total pay', value: write.money(totals.cost) }] : [];
  if (hours.length + pay.length === 0) return;

  paper.doc.roundedRect(MARGIN, paper.y, paper.right - MARGIN, HEIGHT, 10).fill(colors.bg);
  const arcs = kinds.map(({ sum, color }) => ({ share: (totals[sum] ?? 0) / (totals.duration || 1), color }));
  drawDial(paper, arcs, totals.duration ? colors.highlight : colors.borderLight);
  drawFigures(paper, hours, pay);
  paper.y += HEIGHT + 6;
}

/** The arcs end at twelve o'clock; what they leave has the colour `rest`. */
function drawDial({ doc, y }: Paper, arcs: readonly { share: number; color: string }[], rest: string): void {
  const { x, radius, line } = RING;
  const middle = y + HEIGHT / 2;
  const pointAt = (turn: number) =>
    `${x + radius * Math.sin(turn * 2 * Math.PI)} ${middle - radius * Math.cos(turn * 2 * Math.PI)}`;
  doc.save().lineWidth(line).circle(x, middle, radius).stroke(rest);
  let turn = 1 - arcs.reduce((sum, { share }) => sum + share, 0);
  for (const { share, color } of arcs) {
    // In two halves, because one arc cannot close a circle.
    const halves = [share / 2, share].map((part) => `A${radius} ${radius} 0 0 1 ${pointAt(turn + part)}`);
    doc.path(`M${pointAt(turn)}${halves.join('')}`).stroke(color);
    turn += share;
  }
  doc
    .lineWidth(3.5)
    .lineCap('round')
    .moveTo(x, middle)
    .lineTo(x + 6, middle - 6)
    .stroke(colors.text)
    .restore();
}

function drawFigures(paper: Paper, hours: readonly Figure[], pay: readonly Figure[]): void {
  const { doc, text, y } = paper;
  const styleOf = ({ dot }: Figure, scale: number) =>
    dot ? ({ size: 14 * scale, weight: 'semibold' } as const) : ({ size: 18 * scale, weight: 'heavy' } as const);
  const widthOf = (figure: Figure, scale: number) =>
    Math.max(
      text.width(figure.value, styleOf(figure, scale)),
      text.width(figure.label, LABEL) + (figure.dot ? DOT : 0),
    );
  const [start, end] = [RING.x + 34, paper.right - 18];
  const figures = [...hours, ...pay];
  const gapAt = (scale: number) =>
    (end - start - figures.reduce((sum, figure) => sum + widthOf(figure, scale), 0)) / Math.max(1, figures.length - 1);
  const scale = [1, 0.9, 0.8, 0.7, 0.6].find((one) => gapAt(one) >= SMALLEST_GAP) ?? 0.5;

  let left = start;
  for (const figure of hours) {
    if (figure.dot) doc.circle(left + 2.5, y + 20.3, 2.5).fill(figure.dot);
    text.draw(figure.label, left + (figure.dot ? DOT : 0), y + 23, LABEL);
    text.draw(figure.value, left, y + 43, styleOf(figure, scale));
    left += widthOf(figure, scale) + Math.min(LARGEST_GAP, gapAt(scale));
  }
  for (const figure of pay) {
    text.draw(figure.label, end, y + 23, { ...LABEL, align: 'right' });
    text.draw(figure.value, end, y + 43, { ...styleOf(figure, scale), color: colors.highlight, align: 'right' });
  }
}
