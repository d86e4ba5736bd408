import { avatarColors, colors } from '@/components/theme';
import type { BreakdownCategory, TotalsBreakdown, TotalsData } from '@/domain/records/totals';
import type { TextKey } from '@/i18n';

export interface Category {
  title: TextKey;
  /** Of its card's dot and of its ring. */
  color: string;
  duration?: number;
  cost?: number;
  breakdown?: TotalsBreakdown;
}

/** In the order of their cards; the last is what has been paid. */
export function getCategories(totals: TotalsData, withOvertime: boolean): Category[] {
  const of = (...names: BreakdownCategory[]): TotalsBreakdown =>
    Object.fromEntries(names.map((name) => [name, totals.breakdowns?.[name]]));
  const overtime: Category = {
    title: 'common:overtime',
    color: avatarColors[0],
    duration: totals.overtimeDuration,
    cost: totals.overtimeCost,
    breakdown: of('overtime'),
  };
  return [
    {
      title: 'common:regular',
      color: colors.highlight,
      duration: totals.regularDuration,
      cost: totals.regularCost,
      breakdown: of('regular'),
    },
    ...(withOvertime ? [overtime] : []),
    {
      title: 'common:stat_holiday',
      color: avatarColors[1],
      duration: totals.statDuration,
      cost: totals.statCost,
      breakdown: of('statWorked', 'statOff'),
    },
    {
      title: 'common:time_off',
      color: colors.timeOffColor,
      duration: totals.timeOffPaidDuration,
      cost: totals.timeOffCost,
      breakdown: of('timeOffPaid', 'timeOffUnpaid'),
    },
    {
      title: 'common:paid',
      color: avatarColors[6],
      duration: totals.paidDuration,
      cost: totals.paidCost,
      breakdown: totals.paidBreakdowns,
    },
  ];
}
