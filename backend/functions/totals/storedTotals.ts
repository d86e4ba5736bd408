import { plainLaborRate } from '@/domain/pay/laborRates';
import type { BreakdownEntry, TotalsBreakdown, TotalsData } from '@/domain/records/totals';
import { mapValues } from '@/domain/utils/collections';

/** Just below what a document holds. */
const LARGEST = 900_000;

const BREAKDOWNS = ['breakdowns', 'paidBreakdowns', 'unpaidBreakdowns'] as const;

/** What the totals of a range show: everything of the whole, and sums and rates of each person and task. */
export function compactTotals(totals: TotalsData, largest = LARGEST): TotalsData {
  const { breakdowns, paidBreakdowns, unpaidBreakdowns, isPaid, wageNotSet } = totals;
  const stored: TotalsData = {
    ...sumsOf(totals),
    breakdowns,
    paidBreakdowns,
    unpaidBreakdowns,
    isPaid,
    wageNotSet,
    ...(totals.unreadable && { unreadable: totals.unreadable }),
    employeeTotals: partsOf(totals.employeeTotals),
    taskTotals: partsOf(totals.taskTotals),
  };
  for (const parts of ['employeeTotals', 'taskTotals'] as const) {
    if (JSON.stringify(stored).length > largest) stored[parts] = mapValues(stored[parts], sumsOf);
  }
  return stored;
}

/** For admins who must not see what anybody earns: neither amounts nor rates. */
export function withoutCosts(totals: TotalsData): TotalsData {
  const hours = Object.entries(sumsOf(totals)).filter(([name]) => /duration$/i.test(name));
  const result: TotalsData = Object.fromEntries(hours);
  if (totals.isPaid !== undefined) result.isPaid = totals.isPaid;
  if (totals.unreadable) result.unreadable = totals.unreadable;
  for (const name of BREAKDOWNS) {
    const breakdown = totals[name];
    if (breakdown) result[name] = withoutRates(breakdown);
  }
  for (const parts of ['employeeTotals', 'taskTotals'] as const) {
    if (totals[parts]) result[parts] = mapValues(totals[parts], withoutCosts);
  }
  return result;
}

type Parts = Record<string, TotalsData>;

/** Nested lists of people would repeat most of the ids of a company many times. */
function partsOf(parts: Parts | undefined): Parts {
  const withoutPeople = (entries: Rates) => mapValues(entries, (entry) => ({ ...entry, employees: [] }));
  return mapValues(parts, (part) => ({
    ...sumsOf(part),
    ...(part.breakdowns && { breakdowns: mapValues(part.breakdowns, withoutPeople) }),
  }));
}

type Rates = Record<string, BreakdownEntry>;

/** Rates tell wages, so each kind of time becomes one entry. */
function withoutRates(breakdown: TotalsBreakdown): TotalsBreakdown {
  return mapValues(breakdown, (entries) => {
    const [first, ...others] = Object.values(entries);
    if (!first) return {};
    const duration = others.reduce((sum, entry) => sum + entry.duration, first.duration);
    const employees = [...new Set([first, ...others].flatMap((entry) => entry.employees))];
    return { '0': { taskId: first.taskId, laborRate: plainLaborRate('0'), cost: 0, duration, employees } };
  });
}

/** A missing sum counts as nothing. */
function sumsOf(totals: TotalsData): TotalsData {
  return Object.fromEntries(Object.entries(totals).filter(([, sum]) => typeof sum === 'number' && sum !== 0));
}
