import { DEFAULT_CUSTOM_EXPORT_SETTINGS as DEFAULTS } from '@/domain/exports/exportSettings';
import type { CustomExportSettings, ExportSection } from '@/domain/records/exportSettings';

/** Lays a stored report layout over the defaults, column by column: it may be older than some of them. */
export function completeExportSettings(stored: Partial<CustomExportSettings>): CustomExportSettings {
  return {
    ...DEFAULTS,
    ...stored,
    employeeSummary: completeSection(DEFAULTS.employeeSummary, stored.employeeSummary),
    jobSummary: completeSection(DEFAULTS.jobSummary, stored.jobSummary),
    detailedBreakdown: completeSection(DEFAULTS.detailedBreakdown, stored.detailedBreakdown),
  };
}

function completeSection<Column extends string>(
  defaults: ExportSection<Column>,
  stored: Partial<ExportSection<Column>> | undefined,
): ExportSection<Column> {
  return { ...defaults, ...stored, include: { ...defaults.include, ...stored?.include } };
}
