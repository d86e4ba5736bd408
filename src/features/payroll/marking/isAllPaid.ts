import type { TotalsData } from '@/domain/records/totals';

/** Whether nothing is owed. A holiday that nobody has been paid for yet does not show in the totals' own mark. */
export const isAllPaid = ({ isPaid, unpaidCost }: Partial<TotalsData>): boolean => Boolean(isPaid) && !unpaidCost;
