import type {
  LaborRate,
  LaborRateModification,
  LaborRateRule,
  LaborRateSource,
  WageModifierType,
} from '../records/laborRate';
import { roundMoney } from './money';

/** The rate of a wage that nothing has changed; the wage text is kept as written. */
export function plainLaborRate(wage: string): LaborRate {
  return { baseRate: wage, modifications: [], modifiedRate: wage };
}

/** A new rate with one more step, and without the steps of the dropped sources. */
export function modifyLaborRate(
  laborRate: LaborRate,
  source: LaborRateSource,
  modifier: WageModifierType,
  rule: LaborRateRule,
  value: number | string,
  sourcesToDrop: readonly LaborRateSource[] = [],
): LaborRate {
  const { baseRate } = laborRate;
  const all = [...laborRate.modifications, { source, modifier, value, rule }];
  const modifications = sourcesToDrop.length > 0 ? all.filter((step) => !sourcesToDrop.includes(step.source)) : all;
  return { baseRate, modifications, modifiedRate: applyModifications(baseRate, modifications) };
}

/** A rate text with 2 decimals, or the value itself when it is the new rate. */
export function modifyWage(rate: string, value: string, modifier: string | undefined): string {
  if (modifier === 'fixed') return value;
  if (modifier === 'percent') return toCents(Number(rate) * Number(value));
  if (modifier === 'flatAmount') return toCents(Number(rate) + Number(value));
  return rate;
}

function applyModifications(baseRate: string, modifications: readonly LaborRateModification[]): string {
  let base = Number(baseRate) || 0;
  let rate = base;
  for (const { modifier, rule, value } of modifications) {
    rate = applyModification(rate, rule === 'compound' ? rate : base, modifier, Number(value));
    if (rule === 'overwrite') base = rate;
  }
  return String(rate);
}

function applyModification(rate: number, reference: number, modifier: WageModifierType, value: number): number {
  // A value that is no number says nothing about the rate.
  if (Number.isNaN(value)) return rate;
  if (modifier === 'fixed') return value;
  if (modifier === 'flatAmount') return rate + value;
  return modifier === 'percent' ? rate + (reference * value - reference) : rate;
}

function toCents(amount: number): string {
  return roundMoney(amount).toFixed(2);
}
