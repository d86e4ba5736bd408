import type { CustomExportSettings, ExportColumn } from '@/domain/records/exportSettings';
import type { TextKey } from '@/i18n';

export type SectionName = Exclude<keyof CustomExportSettings, 'formatting'>;

/** In the order in which they are offered. */
export const SECTIONS = [
  { name: 'employeeSummary', title: 'export:employee_summary' },
  { name: 'workDistribution', title: 'export:employee_work_distribution' },
  { name: 'jobSummary', title: 'export:job_summary' },
  { name: 'tasksSummary', title: 'export:tasks_summary' },
  { name: 'timeOffSummary', title: 'export:time_off_summary' },
  { name: 'statPaySummary', title: 'export:stat_pay_summary' },
  { name: 'detailedBreakdown', title: 'export:detailed_workday_breakdown' },
  { name: 'ratesSummary', title: 'export:rates_summary' },
] as const satisfies readonly { name: SectionName; title: TextKey }[];

/** A column has one title in all sections. */
export const COLUMN_TITLES = {
  wage: 'common:labor_rate',
  billableRate: 'common:billable_rate',
  job: 'common:job',
  task: 'common:work_day_task',
  regularHours: 'common:regular_hours',
  overtimeHours: 'common:overtime_hours',
  statHours: 'common:stat_hours',
  timeOffHours: 'common:time_off_hours',
  totalHours: 'common:total_hours',
  statPay: 'common:stat_pay',
  timeOffPay: 'common:time_off_pay',
  totalPay: 'common:labor_cost',
  totalCost: 'common:labor_cost',
  billableCost: 'common:billable_cost',
  startLocation: 'common:start_location',
  endLocation: 'common:end_location',
  notes: 'common:notes',
  detailedTimes: 'timeSheet:detailedTimes',
  id: 'common:id',
} as const satisfies Record<ExportColumn, TextKey>;

/** The columns of a section, in the order of their titles. */
export function columnsOf(settings: CustomExportSettings, name: SectionName): ExportColumn[] {
  const { include = {} }: Section = settings[name];
  return Object.keys(COLUMN_TITLES).filter((column): column is ExportColumn => column in include);
}

export function isIncluded(settings: CustomExportSettings, name: SectionName, column: ExportColumn): boolean {
  const { enabled, include }: Section = settings[name];
  return enabled && include?.[column] === true;
}

/** Gives nothing for the last section that is on: a report needs one. */
export function toggleSection(settings: CustomExportSettings, name: SectionName): CustomExportSettings | undefined {
  const next = { ...settings, [name]: { ...settings[name], enabled: !settings[name].enabled } };
  return SECTIONS.some((section) => next[section.name].enabled) ? next : undefined;
}

/** A column that is switched on takes its section with it. */
export function toggleColumn(
  settings: CustomExportSettings,
  name: SectionName,
  column: ExportColumn,
): CustomExportSettings {
  const { include }: Section = settings[name];
  const section = { enabled: true, include: { ...include, [column]: !isIncluded(settings, name, column) } };
  return { ...settings, [name]: section };
}

interface Section {
  enabled: boolean;
  include?: Partial<Record<ExportColumn, boolean>>;
}
