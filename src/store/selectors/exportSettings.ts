import { createSelector } from 'reselect';
import { WorkDayFormats } from '@/domain/constants';
import type { CustomExportSettings, ExportSection } from '@/domain/records/exportSettings';
import { completeExportSettings } from '../exportSettings';
import { getFeatures, isGpsTimesheetsEnabled } from './company';
import { getCompany, getCustomExportSettings } from './getters';

/** The user's report layout without what the company cannot fill. The stored choices stay for when it can. */
export const selectCustomExportSettings = createSelector(
  [getCustomExportSettings, getCompany, getFeatures, isGpsTimesheetsEnabled],
  (stored, { overtimeSettings, timeFormatOption }, { timeOff }, hasLocations): CustomExportSettings => {
    const settings = completeExportSettings(stored);
    const { employeeSummary, jobSummary, detailedBreakdown, timeOffSummary } = settings;
    const hasOvertime = overtimeSettings?.enabled === true;
    const hasTimes = timeFormatOption === WorkDayFormats.detail;
    const overtime = { regularHours: hasOvertime, overtimeHours: hasOvertime };
    return {
      ...settings,
      employeeSummary: limit(employeeSummary, { ...overtime, timeOffHours: timeOff, timeOffPay: timeOff }),
      jobSummary: limit(jobSummary, overtime),
      detailedBreakdown: limit(detailedBreakdown, {
        ...overtime,
        startLocation: hasLocations,
        endLocation: hasLocations,
        detailedTimes: hasTimes,
      }),
      timeOffSummary: { ...timeOffSummary, enabled: timeOffSummary.enabled && timeOff },
    };
  },
);

/** Switches columns off that are not available, never on. */
function limit<Column extends string>(
  section: ExportSection<Column>,
  available: { [column in Column]?: boolean },
): ExportSection<Column> {
  const include = { ...section.include };
  for (const column in available) include[column] &&= available[column] === true;
  return { ...section, include };
}
