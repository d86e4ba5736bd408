import type { CustomExportSettings } from '../records/exportSettings';

/** The layout of a timesheet report until the user changes it. */
export const DEFAULT_CUSTOM_EXPORT_SETTINGS: CustomExportSettings = {
  formatting: { timeFormat: 'hoursMinutes' },
  employeeSummary: {
    enabled: true,
    include: {
      wage: true,
      regularHours: true,
      overtimeHours: true,
      statHours: true,
      timeOffHours: true,
      totalHours: true,
      statPay: false,
      timeOffPay: true,
      totalPay: true,
    },
  },
  jobSummary: {
    enabled: true,
    include: {
      regularHours: true,
      overtimeHours: true,
      statHours: true,
      totalHours: true,
      statPay: false,
      totalCost: true,
    },
  },
  detailedBreakdown: {
    enabled: true,
    include: {
      wage: true,
      billableRate: false,
      job: true,
      task: true,
      regularHours: true,
      overtimeHours: true,
      statHours: true,
      totalHours: true,
      statPay: false,
      totalPay: true,
      billableCost: false,
      startLocation: false,
      endLocation: false,
      notes: false,
      detailedTimes: false,
      id: false,
    },
  },
  tasksSummary: { enabled: true },
  ratesSummary: { enabled: true },
  timeOffSummary: { enabled: true },
  statPaySummary: { enabled: true },
  workDistribution: { enabled: true },
};
