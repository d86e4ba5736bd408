import { modifyWage } from '@/domain/pay/laborRates';
import { localizeCurrency } from '@/domain/pay/money';
import type { LaborRate, LaborRateModification } from '@/domain/records/laborRate';
import type { BreakdownCategory, BreakdownEntry, TotalsBreakdown } from '@/domain/records/totals';
import { capitalize } from '@/domain/utils/format';

interface BreakdownSection {
  type: BreakdownCategory;
  /** By rate. */
  entries: [string, BreakdownEntry][];
}

interface RateStep {
  text: string;
  /** Where it comes from, in brackets. */
  label: string;
}

const ORDER: readonly BreakdownCategory[] = [
  'overtime',
  'statWorked',
  'regular',
  'timeOffPaid',
  'timeOffUnpaid',
  // Last, since all that follows its heading seems to belong to it.
  'statOff',
];

/** What a breakdown lists. Only the pay for a holiday off counts without any time. */
export function getBreakdownSections(breakdown: TotalsBreakdown): BreakdownSection[] {
  return ORDER.map((type) => ({
    type,
    entries: Object.entries(breakdown[type] ?? {}).filter(([, entry]) => type === 'statOff' || entry.duration),
  })).filter(({ entries }) => entries.length > 0);
}

export const hasBreakdown = (breakdown: TotalsBreakdown): boolean =>
  ORDER.some((type) => Object.values(breakdown[type] ?? {}).some(({ duration }) => duration));

/** How a rate came about, step by step. */
export function describeLaborRate({ baseRate, modifications }: LaborRate, currency?: string): RateStep[] {
  const amount = (value: number | string) => localizeCurrency(Number(value), currency);
  const describe = ({ modifier, rule, value }: LaborRateModification, base: string): string => {
    if (modifier === 'fixed') return amount(value);
    if (modifier === 'flatAmount') return `+ ${amount(value)}`;
    if (modifier !== 'percent') return String(value);
    if (rule !== 'addition') return `x ${value}`;
    return `+ ${amount(base)} x ${Math.round((Number(value) - 1) * 10_000) / 100}%`;
  };

  const steps = [{ text: amount(baseRate), label: '(Base rate)' }];
  let base = baseRate;
  for (const modification of modifications) {
    const { source, modifier, rule, value } = modification;
    if (rule === 'overwrite') base = modifyWage(base, String(value), modifier);
    const isFixed = modifier === 'fixed';
    const step = {
      text: describe(modification, base),
      label: `(${capitalize(source)}${isFixed ? ' Fixed Rate' : ''})`,
    };
    if (isFixed) steps[0] = step;
    else steps.push(step);
  }
  return steps;
}
