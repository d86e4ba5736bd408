import type { Map } from 'immutable';
import type { DateRange } from '@/domain/records/dateRange';
import type { FollowedRange } from '../actions/followed';
import type { ListState } from '../listStates';
import type { RootState } from '../rootReducer';
import { followedKey } from '../slices/followed';

export type Arrival = 'awaited' | 'arrived' | 'failed';

/** How the last load of a range stands: what came with an earlier one may be out of date. */
export const getArrival = (state: RootState, range: FollowedRange): Arrival => arrivalOf(getLoads(state, range));

/** The same for all that a member is paid for in a range. */
export function getPayArrival(state: RootState, userId: string, dateRange: DateRange): Arrival {
  const arrivals = [
    arrivalOf(findCovering(state.workDays.employeeListState.get(userId), dateRange)),
    getArrival(state, { ...dateRange, records: 'holidays' }),
    getArrival(state, { ...dateRange, records: 'leave', userId }),
  ];
  return arrivals.find((arrival) => arrival === 'failed') ?? arrivals.find((one) => one === 'awaited') ?? 'arrived';
}

export const getLoads = ({ followed }: RootState, range: FollowedRange): ListState[] =>
  findCovering(followed.ranges.get(followedKey(range)), range);

/** Those of the ranges that hold all days of another one. Their keys are their first and last day. */
export const findCovering = (lists: Map<string, ListState> | undefined, { start, end }: DateRange): ListState[] =>
  [...(lists ?? [])].filter(([key]) => key.slice(0, 10) <= start && end <= key.slice(11)).map(([, list]) => list);

function arrivalOf(lists: readonly ListState[]): Arrival {
  if (lists.some(({ valid, loading, error }) => valid && !loading && !error)) return 'arrived';
  return lists.some(({ error }) => error) ? 'failed' : 'awaited';
}
