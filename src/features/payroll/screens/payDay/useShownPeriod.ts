import { useState } from 'react';
import { useToday } from '@/components/hooks/clock';
import { useOnChange } from '@/components/hooks/hooks';
import { toDay } from '@/domain/dates/dates';
import { findPayPeriodRange } from '@/domain/dates/payPeriods';
import type { Company } from '@/domain/records/company';

/**
 * Opens on today's period, also for whoever has left the page open since the last pay day. Whoever corrects a day or takes a
 * report meanwhile finds the shown one again.
 */
export function useShownPeriod({ payPeriod, cutOffs }: Pick<Company, 'payPeriod' | 'cutOffs'>) {
  const findCurrent = () => findPayPeriodRange(toDay(), payPeriod, cutOffs);
  const [dateRange, setDateRange] = useState(findCurrent);
  useOnChange(useToday(), () => setDateRange(findCurrent()));
  return [dateRange, setDateRange] as const;
}
