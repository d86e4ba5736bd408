import { modifyWage } from '@/domain/pay/laborRates';
import { formatCurrencyForDatabase } from '@/domain/pay/money';
import type { WageModifierType } from '@/domain/records/laborRate';
import type { WorkDayTask } from '@/domain/records/task';
import { generateUid } from '@/domain/utils/ids';
import { readLeadingNumber, withoutShift } from '@/domain/utils/typedNumber';
import type { Lookup, TextKey } from '@/i18n';

export type TaskForm = Required<Omit<WorkDayTask, 'deleted'>>;

/** A new task gets its id here, so that a second try to save it makes no second task. */
export function openTaskForm(task: Partial<WorkDayTask> = {}, colors: readonly string[]): TaskForm {
  return {
    id: task.id ?? generateUid(),
    title: task.title || '',
    description: task.description || '',
    color: task.color || colors[Math.floor(Math.random() * colors.length)] || '',
    billable: task.billable || false,
    billableRate: task.billableRate || '',
    billableRateModifierType: task.billableRateModifierType || 'fixed',
    modifiesBaseWage: task.modifiesBaseWage || false,
    baseWageModifierValue: task.baseWageModifierValue || '',
    baseWageModifierType: task.baseWageModifierType || 'percent',
  };
}

export const findMissingFields = (task: TaskForm) => ({
  title: !task.title.trim(),
  baseWageModifierValue: task.modifiesBaseWage && !hasRate(task.baseWageModifierValue, task.baseWageModifierType),
  billableRate: task.billable && !hasRate(task.billableRate, task.billableRateModifierType),
});

const hasRate = (value: string, type: WageModifierType): boolean =>
  type === 'percent' ? Number(readMultiplier(value)) >= 0 : Boolean(value);

const readMultiplier = (typed: string) => readLeadingNumber(withoutShift(typed));

export const formatRates = (task: TaskForm, currencyCode?: string): TaskForm => ({
  ...task,
  baseWageModifierValue: formatWageModifier(task.baseWageModifierValue, task.baseWageModifierType, currencyCode),
  billableRate: formatWageModifier(task.billableRate, task.billableRateModifierType, currencyCode),
});

/** A multiplier with up to two decimals, or an amount as it is stored. What is no multiplier stays as it was typed. */
export function formatWageModifier(value: string, type: WageModifierType, currencyCode?: string): string {
  if (!value.trim()) return '';
  if (type !== 'percent') return formatCurrencyForDatabase(value, currencyCode);
  const multiplier = readMultiplier(value);
  return multiplier ? String(Number(modifyWage('1', multiplier, 'percent'))) : value;
}

const texts: Record<WageModifierType, Record<'name' | 'labor' | 'billable', TextKey>> = {
  percent: {
    name: 'common:multiplier_rate',
    labor: 'common:percent_increase_desc',
    billable: 'common:billing_rate_percent_increase_desc',
  },
  flatAmount: {
    name: 'common:additional_rate',
    labor: 'common:flat_amount_desc',
    billable: 'common:billing_rate_flat_amount_desc',
  },
  fixed: {
    name: 'common:flat_hourly_rate',
    labor: 'common:fixed_rate_desc',
    billable: 'common:billing_rate_fixed_rate_desc',
  },
};
const textsOf = (type: WageModifierType) => texts[type] ?? texts.flatAmount;

export const getBaseWageModiferPlaceholder = (type: WageModifierType, t: Lookup) => t(textsOf(type).name);
export const getBaseWageModiferDescription = (type: WageModifierType, t: Lookup) => t(textsOf(type).labor);
export const getBillableRateModifierDescription = (type: WageModifierType, t: Lookup) => t(textsOf(type).billable);
