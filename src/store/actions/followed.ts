import type { DateRange } from '@/domain/records/dateRange';
import type { Failure } from './types';

/** The records of a range that a screen follows. */
export interface FollowedRange extends DateRange {
  records: 'holidays' | 'leave';
  /** Only those of one member. */
  userId?: string | null;
}

export interface FollowedActions {
  RANGE_FOLLOWED: { range: FollowedRange };
  /** The server has delivered them. */
  RANGE_ARRIVED: { range: FollowedRange };
  RANGE_FAILED: { range: FollowedRange } & Failure;
  /** Nobody waits for them any more. */
  RANGE_LEFT: { range: FollowedRange };
}
