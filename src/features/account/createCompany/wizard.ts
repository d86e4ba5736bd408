import { DEFAULT_OVERTIME_SETTINGS, DEFAULT_PAID_BREAKS_SETTINGS } from '@/domain/company/defaults';
import type { Company } from '@/domain/records/company';
import type { ActiveUser } from '@/domain/records/people';
import type { Interest, Role } from './choices';

export const steps = ['company_name', 'display_name', 'role', 'industry', 'features'] as const;
export const LAST_STEP = steps.length - 1;

/** What somebody has said so far about the company that they are about to create. */
export interface Wizard {
  /** From 0 to `LAST_STEP`. */
  step: number;
  company: Company;
  /** In the order in which they were chosen. */
  interests: Interest[];
  role?: Role;
  industry?: string;
}

type Owner = Pick<ActiveUser, 'id' | 'email' | 'name'>;

export function startWizard(owner: Owner, region: string, platform: Company['platform'], now = new Date()): Wizard {
  const id = owner.id ?? '';
  const company: Company = {
    pin: id,
    owner: id,
    email: owner.email ?? '',
    // Without the zone's name, which follows the device's language.
    initDate: now.toString().replace(/ \(.*/, ''),
    platform,
    name: '',
    displayName: owner.name ?? '',
    logo: null,
    locale: region,
    currencyCode: 'USD',
    payPeriod: 'twiceMonthly',
    cutOffs: [15, 'LAST_DAY'],
    payPeriodDescription: 'Twice monthly: 15th and last day',
    timeFormatOption: 'DETAIL',
    showBreakTimes: false,
    locationEnabled: false,
    photoClockIn: false,
    photoClockOut: false,
    clockOutReminder: true,
    restrictTimesheetEditing: false,
    jobRequired: false,
    breakRequired: false,
    quarterHourRounding: false,
    splitOvernightShifts: false,
    openJobAccess: true,
    overtimeSettings: DEFAULT_OVERTIME_SETTINGS,
    paidBreaks: DEFAULT_PAID_BREAKS_SETTINGS,
    shiftPremiums: [],
    premiumsWithOvertime: true,
    premiumsWithStat: true,
    premiumBaseRateOvertime: false,
    premiumBaseRateStat: false,
    ownerWage: '',
    features: { scheduling: false },
    version: '4',
  };
  return { step: 0, company, interests: [] };
}

export const withCompany = (wizard: Wizard, changes: Partial<Company>): Wizard => ({
  ...wizard,
  company: { ...wizard.company, ...changes },
});

/** Chooses an interest or drops it again; the company starts with what belongs to it switched on. */
export function toggleInterest(wizard: Wizard, interest: Interest): Wizard {
  const chosen = !wizard.interests.includes(interest);
  const others = wizard.interests.filter((other) => other !== interest);
  return withCompany({ ...wizard, interests: chosen ? [...others, interest] : others }, settingsOf(interest, chosen));
}

function settingsOf(interest: Interest, chosen: boolean): Partial<Company> {
  switch (interest) {
    case 'gps':
      return { locationEnabled: chosen };
    case 'photo-clock-in':
      return { photoClockIn: chosen, photoClockOut: chosen };
    case 'scheduling':
      return { features: { scheduling: chosen } };
    case 'time-off':
      return {};
  }
}

/** Whether the wizard may go on from a step. */
export function isAnswered({ company, role, industry }: Wizard, step: number): boolean {
  const answers = [company.name.trim(), company.displayName?.trim(), role, industry, true];
  return Boolean(answers[step]);
}
