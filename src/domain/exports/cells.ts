import { ExportFormats } from '../constants';
import { formatHours } from '../utils/format';
import { formatDocumentMoney } from '../pay/money';
import type { CustomExportSettings } from '../records/exportSettings';
import type { Job } from '../records/job';
import type { WorkDayTask } from '../records/task';
import type { WorkDay } from '../records/workDay';
import { currencyOfRegion } from '../regions/regions';
import type { Maybe } from '../utils/types';

export type ExportTimeFormat = CustomExportSettings['formatting']['timeFormat'];

/** Stands for a job, task or time that there is none of. */
export const NONE = '--';

const MAX_TASK_LENGTH = 15;

/** A finished CSV cell: rows only have to be joined by commas. */
export function csvCell(text: string): string {
  return `"${text.replaceAll('"', '""')}"`;
}

/** Text that people typed: a spreadsheet must not run it as a formula. */
export function csvTextCell(text: string): string {
  const looksLikeFormula = text !== NONE && /^\s*[=+\-@]/.test(text);
  return csvCell(looksLikeFormula ? `'${text}` : text);
}

/** `country` is the company's `locale`; its `region` may be out of date. */
export function exportFormatLocalizeCurrency(
  format: ExportFormats,
  amount: number | string | undefined,
  country: string | undefined,
): string {
  return format === ExportFormats.CSV
    ? localizeCSVCurrency(amount, country)
    : formatDocumentMoney(amount, currencyOfRegion(country));
}

export function localizeCSVCurrency(amount: number | string = 0, country?: string): string {
  return csvCell(formatDocumentMoney(amount, currencyOfRegion(country)));
}

export function getJobName(job: Pick<Job, 'name'> | null | undefined): string {
  return job?.name ?? NONE;
}

/** Shortened where it has to fit a printed column. */
export function getTaskName(task: Pick<WorkDayTask, 'title'> | null | undefined, format: ExportFormats): string {
  const title = task?.title ?? NONE;
  const isTooLong = format === ExportFormats.PDF && title.length > MAX_TASK_LENGTH;
  return isTooLong ? `${title.slice(0, MAX_TASK_LENGTH)}...` : title;
}

/** All notes of a work day as one CSV cell of bulleted lines. */
export function getNotes(notes: WorkDay['notes']): string {
  if (!notes) return '';
  if (typeof notes === 'string') return csvTextCell(notes);
  const texts = notes.flatMap((note) => (note?.text ? [note.text] : []));
  return csvCell(texts.map((text) => `• ${text.replace(/^-\s*/, '')}`).join('\n'));
}

export type CellWriter = ReturnType<typeof makeCellWriter>;

/** Writes the cells of one report. */
export function makeCellWriter(country: string | undefined, format: ExportFormats, timeFormat: ExportTimeFormat) {
  const isCsv = format === ExportFormats.CSV;
  const plain = (text: string) => (isCsv ? csvCell(text) : text);
  const money = (amount: number | string | undefined) => exportFormatLocalizeCurrency(format, amount, country);
  return {
    plain,
    /** A record may lack its name, which must not take the report from the others. */
    typed: (text: Maybe<string>) => (isCsv ? csvTextCell(text ?? '') : (text ?? '')),
    hours: (duration: number | undefined) => plain(formatHours(duration, timeFormat)),
    money,
  };
}
