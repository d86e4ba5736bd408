import { createSelector } from 'reselect';
import { WorkDayFormats } from '@/domain/constants';
import type { CustomExportSettings, ExportColumn, ExportSection } from '@/domain/records/exportSettings';
import { completeExportSettings } from '../exportSettings';
import { getFeatures, isGpsTimesheetsEnabled } from './company';
import { getCompany, getCustomExportSettings } from './getters';

/** The columns of a report that the company cannot fill. */
export const selectUnavailableExportColumns = createSelector(
  [getCompany, getFeatures, isGpsTimesheetsEnabled],
  ({ overtimeSettings, timeFormatOption }, { timeOff }, hasLocations) => {
    const columns: ExportColumn[] = [];
    if (!overtimeSettings?.enabled) columns.push('regularHours', 'overtimeHours');
    if (!timeOff) columns.push('timeOffHours', 'timeOffPay');
    if (!hasLocations) columns.push('startLocation', 'endLocation');
    if (timeFormatOption !== WorkDayFormats.detail) columns.push('detailedTimes');
    return columns;
  },
);

/** The user's report layout without what the company cannot fill. The stored choices stay for when it can. */
export const selectCustomExportSettings = createSelector(
  [getCustomExportSettings, getFeatures, selectUnavailableExportColumns],
  (stored, { timeOff }, unavailable): CustomExportSettings => {
    const settings = completeExportSettings(stored);
    const { employeeSummary, jobSummary, detailedBreakdown, timeOffSummary } = settings;
    return {
      ...settings,
      employeeSummary: switchOff(employeeSummary, unavailable),
      jobSummary: switchOff(jobSummary, unavailable),
      detailedBreakdown: switchOff(detailedBreakdown, unavailable),
      timeOffSummary: { ...timeOffSummary, enabled: timeOffSummary.enabled && timeOff },
    };
  },
);

function switchOff<Column extends string>(
  section: ExportSection<Column>,
  columns: readonly string[],
): ExportSection<Column> {
  const include = { ...section.include };
  for (const column in include) if (columns.includes(column)) include[column] = false;
  return { ...section, include };
}
