import { OvertimeTypes } from '../constants';
import type { OvertimeSettings, PaidBreakSettings } from '../records/company';

export const DEFAULT_OVERTIME_SETTINGS: OvertimeSettings = {
  enabled: false,
  type: OvertimeTypes.WEEKLY,
  percentIncrease: 1.5,
  cutOffHours: 40,
  days: [],
  applyShiftStartDay: false,
};

export const DEFAULT_PAID_BREAKS_SETTINGS: PaidBreakSettings = { enabled: false, durationMins: '', allPaid: false };
