import { ExportFormats } from '@/domain/constants';
import { daysBetween, toDay } from '@/domain/dates/dates';
import { DEFAULT_CUSTOM_EXPORT_SETTINGS as DEFAULTS } from '@/domain/exports/exportSettings';
import type { DateRange } from '@/domain/records/dateRange';
import type { CustomExportSettings, ExportSection } from '@/domain/records/exportSettings';
import { refusal } from '../shared/callers';
import { type Fields, fieldsOf, invalid, readAddress, readChoice, readKey, readList, readText } from '../shared/input';

export interface ReportRequest {
  pin: string;
  range: DateRange;
  email: string;
  /** The day where the caller is. */
  today: string;
  roleId: string | null;
  /** Empty lists stand for everybody, and for all jobs. */
  employeeIds: readonly string[];
  jobIds: readonly string[];
  format: ExportFormats;
  settings: CustomExportSettings;
}

const MOST_DAYS = 400;
const MOST_IDS = 5000;

/** The app asks for a shorter range then. */
export const tooLarge = () => refusal('report-too-large', 'invalid-argument');

export function readReportRequest(body: Fields): ReportRequest {
  const range = { start: readText(body.start, 'start', 10), end: readText(body.end, 'end', 10) };
  const days = daysBetween(range.start, range.end) + 1;
  if (!(days >= 1)) throw invalid('range');
  if (days > MOST_DAYS) throw tooLarge();
  const readIds = (name: string) => [...new Set(readList(body[name], name, MOST_IDS).map((id) => readKey(id, name)))];
  return {
    pin: readKey(body.companyPin, 'companyPin'),
    range,
    email: readAddress(body.email, 'email'),
    today: toDay(readText(body.date, 'date', 40), 'MM/DD/YYYY') || toDay(),
    roleId: body.roleId ? readKey(body.roleId, 'roleId') : null,
    employeeIds: readIds('employeeIds'),
    jobIds: readIds('jobIds'),
    format: readChoice(body.format, 'format', [ExportFormats.PDF, ExportFormats.CSV]),
    settings: readLayout(fieldsOf(body.customSettings)),
  };
}

/** An older app does not know every section and column: those keep their defaults. */
function readLayout(sent: Fields): CustomExportSettings {
  const { timeFormat = DEFAULTS.formatting.timeFormat } = fieldsOf(sent.formatting);
  return {
    formatting: { timeFormat: readChoice(timeFormat, 'customSettings', ['hours', 'hoursMinutes']) },
    employeeSummary: readSection(sent.employeeSummary, DEFAULTS.employeeSummary),
    jobSummary: readSection(sent.jobSummary, DEFAULTS.jobSummary),
    detailedBreakdown: readSection(sent.detailedBreakdown, DEFAULTS.detailedBreakdown),
    tasksSummary: readSwitches(sent.tasksSummary, DEFAULTS.tasksSummary),
    ratesSummary: readSwitches(sent.ratesSummary, DEFAULTS.ratesSummary),
    timeOffSummary: readSwitches(sent.timeOffSummary, DEFAULTS.timeOffSummary),
    statPaySummary: readSwitches(sent.statPaySummary, DEFAULTS.statPaySummary),
    workDistribution: readSwitches(sent.workDistribution, DEFAULTS.workDistribution),
  };
}

function readSection<Column extends string>(
  sent: unknown,
  { enabled, include }: ExportSection<Column>,
): ExportSection<Column> {
  return { ...readSwitches(sent, { enabled }), include: readSwitches(fieldsOf(sent).include, include) };
}

function readSwitches<Name extends string>(sent: unknown, defaults: Record<Name, boolean>): Record<Name, boolean> {
  const fields = fieldsOf(sent);
  const switches = { ...defaults };
  for (const name in defaults) {
    const value = fields[name] ?? defaults[name];
    if (typeof value !== 'boolean') throw invalid('customSettings');
    switches[name] = value;
  }
  return switches;
}
