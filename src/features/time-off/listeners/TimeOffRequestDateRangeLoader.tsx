import { useEffect } from 'react';
import type { DateRange } from '@/domain/records/dateRange';
import { useAppDispatch } from '@/store/hooks';
import { listenToTimeOffRequestsDateRange } from './requests';

interface Props extends DateRange {
  /** Only this member's requests. */
  userId?: string | null;
}

/** Keeps the requests of the range in the store while a screen shows its days. Draws nothing. */
export function TimeOffRequestDateRangeLoader({ start, end, userId }: Props) {
  const dispatch = useAppDispatch();
  useEffect(() => dispatch(listenToTimeOffRequestsDateRange({ start, end }, userId)), [dispatch, start, end, userId]);
  return null;
}
