import { WorkDayFormats } from '@/domain/constants';
import type { Company, OvertimeSettings } from '@/domain/records/company';

// How a company is set up, told with the events of its settings screens. `placement` is where they were opened.

export type TimeClockSettings = Pick<
  Company,
  | 'timeFormatOption'
  | 'showBreakTimes'
  | 'photoClockIn'
  | 'photoClockOut'
  | 'locationEnabled'
  | 'breakRequired'
  | 'restrictTimesheetEditing'
  | 'jobRequired'
  | 'quarterHourRounding'
>;

export const getTimeClockSettingsParams = (company: TimeClockSettings, placement: string) => ({
  time_format: company.timeFormatOption === WorkDayFormats.detail ? 'detail' : 'simple',
  show_break_times: company.showBreakTimes,
  photo_clock_in: company.photoClockIn,
  photo_clock_out: company.photoClockOut,
  gps_clock_in: company.locationEnabled,
  require_break_input: Boolean(company.breakRequired),
  restrict_timesheet_editing: Boolean(company.restrictTimesheetEditing),
  require_job: Boolean(company.jobRequired),
  quarter_hour_rounding: Boolean(company.quarterHourRounding),
  placement,
});

export type PayrollSettings = Pick<
  Company,
  | 'paidBreaks'
  | 'shiftPremiums'
  | 'splitOvernightShifts'
  | 'premiumsWithOvertime'
  | 'premiumsWithStat'
  | 'premiumBaseRateOvertime'
  | 'premiumBaseRateStat'
> & {
  /** Its numbers may still be the texts that were typed. */
  overtimeSettings?: Pick<OvertimeSettings, 'enabled' | 'type'> &
    Record<'cutOffHours' | 'percentIncrease', number | string>;
};

export function getPayrollSettingsParams(company: PayrollSettings, placement: string) {
  const { overtimeSettings: overtime, paidBreaks, shiftPremiums } = company;
  const hasPremiums = Boolean(shiftPremiums?.length);
  return {
    placement,
    overtime_enabled: Boolean(overtime?.enabled),
    paid_breaks_enabled: Boolean(paidBreaks?.enabled),
    premiums_enabled: hasPremiums,
    split_overnight_shifts: Boolean(company.splitOvernightShifts),
    ...(overtime?.enabled && {
      overtime_type: overtime.type,
      overtime_cutoff: overtime.cutOffHours,
      overtime_percent_increase: overtime.percentIncrease,
    }),
    ...(paidBreaks?.enabled && {
      paid_breaks_type: paidBreaks.allPaid ? 'all_paid' : 'duration',
      ...(!paidBreaks.allPaid && { paid_breaks_duration: paidBreaks.durationMins }),
    }),
    ...(hasPremiums && {
      premiums_with_overtime: company.premiumsWithOvertime,
      premiums_with_stat: company.premiumsWithStat,
      premium_base_rate_overtime: company.premiumBaseRateOvertime,
      premium_base_rate_stat: company.premiumBaseRateStat,
    }),
  };
}
