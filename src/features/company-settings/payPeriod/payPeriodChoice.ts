import { PayPeriods } from '@/domain/constants';
import { toDay, weekdayOf } from '@/domain/dates/dates';
import type { PayPeriodSettings } from '@/domain/records/dateRange';

/** What the pickers hold. Days of the month count from 0. */
export type CutOffChoices = ReturnType<typeof defaultCutOffs>;

const LAST = '31';
// Descriptions are stored, and shown as they are in every language.
const WEEKDAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];

export const defaultCutOffs = () => ({
  weeklyCutOff: '0',
  biWeeklyCutOff: toDay(),
  twiceMonthlyCutOff1: '0',
  twiceMonthlyCutOff2: LAST,
  monthlyCutOff: LAST,
  beforeEndOfTheMonthCutOff: '7',
});

export const weekdayItems = WEEKDAYS.map((label, index) => ({ label, value: String(index) }));
export const dayItems = countTo(28).map((value) => ({ label: ordinal(value), value }));
export const dayOrLastItems = [{ label: 'Last day', value: LAST }, ...dayItems];
export const daysBeforeItems = countTo(15).map((value) => ({ label: value, value }));

/** Nothing when the two days of a month are not in order. Each kind has its own stored form, which the maths relies on. */
export function toPayPeriodSettings(payPeriod: PayPeriods, choices: CutOffChoices): PayPeriodSettings | undefined {
  const settings = (payPeriodDescription: string, ...cutOffs: (string | number)[]) => ({
    payPeriod,
    cutOffs,
    payPeriodDescription,
  });
  switch (payPeriod) {
    case PayPeriods.WEEKLY:
      return settings(`Weekly, ending ${WEEKDAYS[Number(choices.weeklyCutOff)]}`, choices.weeklyCutOff);
    case PayPeriods.BI_WEEKLY:
      return settings(`Bi-Weekly, ending ${WEEKDAYS[weekdayOf(choices.biWeeklyCutOff)]}`, choices.biWeeklyCutOff);
    case PayPeriods.TWICE_MONTHLY: {
      const { twiceMonthlyCutOff1: first, twiceMonthlyCutOff2: second } = choices;
      if (Number(first) >= Number(second)) return undefined;
      const description = `Twice Monthly: ${ordinal(first)} and ${ordinal(second)}`;
      return settings(description, Number(first) + 1, second === LAST ? 'LAST_DAY' : Number(second) + 1);
    }
    case PayPeriods.MONTHLY: {
      const day = choices.monthlyCutOff;
      return settings(`Monthly, ending ${ordinal(day)}`, day === LAST ? 'LAST_DAY' : Number(day));
    }
    case PayPeriods.BEFORE_END_OF_MONTH: {
      const days = Number(choices.beforeEndOfTheMonthCutOff);
      return settings(`${days} ${days === 1 ? 'Day' : 'Days'} before end of the month`, days);
    }
  }
}

function ordinal(value: string): string {
  if (value === LAST) return 'last day';
  const day = Number(value) + 1;
  return `${day}${['th', 'st', 'nd', 'rd'][day % 20] ?? 'th'}`;
}

function countTo(length: number): string[] {
  return Array.from({ length }, (_, index) => String(index));
}
