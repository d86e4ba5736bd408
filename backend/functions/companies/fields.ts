import type { Company } from '@/domain/records/company';

type Kind = 'text' | 'number' | 'switch' | 'list' | 'record';

/** Every field that a new company may bring, so that nothing else gets into the record. */
const KINDS: Record<keyof Company, Kind> = {
  pin: 'text',
  owner: 'text',
  name: 'text',
  adminIds: 'list',
  logo: 'text',
  locale: 'text',
  region: 'text',
  currencyCode: 'text',
  platform: 'text',
  version: 'text',
  initDate: 'text',
  appsFlyerId: 'text',
  email: 'text',
  displayName: 'text',
  ownerWage: 'text',
  color: 'text',
  roleId: 'text',
  regularWorkDay: 'number',
  payPeriod: 'text',
  cutOffs: 'list',
  payPeriodDescription: 'text',
  timeFormatOption: 'text',
  locationEnabled: 'switch',
  photoClockIn: 'switch',
  photoClockOut: 'switch',
  showBreakTimes: 'switch',
  breakRequired: 'switch',
  jobRequired: 'switch',
  quarterHourRounding: 'switch',
  minimumStartTime: 'record',
  minimumStartTimeSince: 'number',
  restrictTimesheetEditing: 'switch',
  clockOutReminder: 'switch',
  splitOvernightShifts: 'switch',
  overtimeSettings: 'record',
  paidBreaks: 'record',
  shiftPremiums: 'list',
  premiumsWithOvertime: 'switch',
  premiumsWithStat: 'switch',
  premiumBaseRateOvertime: 'switch',
  premiumBaseRateStat: 'switch',
  openJobAccess: 'switch',
  employeeAccess: 'record',
  features: 'record',
};

const LONGEST_TEXT = 2_000;
const LARGEST = 50_000;

export function isCompany(data: unknown): data is Company {
  if (typeof data !== 'object' || data === null || JSON.stringify(data).length > LARGEST) return false;
  const { pin, owner, name }: Partial<Record<keyof Company, unknown>> = data;
  return (
    Boolean(pin && owner && String(name ?? '').trim()) &&
    Object.entries(data).every(([field, value]) => fits(field, value))
  );
}

function fits(field: string, value: unknown): boolean {
  if (!isField(field)) return false;
  if (value === null) return true;
  switch (KINDS[field]) {
    case 'text':
      return typeof value === 'string' && value.length <= LONGEST_TEXT;
    case 'number':
      return typeof value === 'number';
    case 'switch':
      return typeof value === 'boolean';
    case 'list':
      return Array.isArray(value);
    case 'record':
      return typeof value === 'object' && !Array.isArray(value);
  }
}

const isField = (field: string): field is keyof Company => Object.hasOwn(KINDS, field);
