import { memo } from 'react';
import { formatDateRange } from '@/domain/utils/format';
import { DateSwiper } from '@/features/calendar/views';
import { useAppSelector } from '@/store/hooks';
import type { RootState } from '@/store/rootReducer';
import { getDateRange, isAdmin, type SelectorProps, workDaysEmployee } from '@/store/selectors';
import { DayListHeader } from '../dayList/DayListHeader';
import { type DayListProps, WorkDayRows } from '../dayList/WorkDayRows';

interface UserAgendaProps extends DayListProps {
  userId: string;
  onRefresh: () => void;
}

/** A day of one member. The screen keeps the whole range loaded, so a day only picks its rows. */
export const UserAgenda = memo(function UserAgenda({ userId, ...list }: UserAgendaProps) {
  const { currentDate, dateKey } = list;
  const workDays = useAppSelector((state) => workDaysEmployee(state, { currentDate, userId }));
  const range = useAppSelector((state) => getRangeState(state, { dateKey, userId }));
  const online = useAppSelector((state) => state.network.connected);
  const admin = useAppSelector(isAdmin);
  return (
    <WorkDayRows
      {...list}
      userId={userId}
      workDays={workDays}
      isPending={online && !range?.valid}
      hasFailed={Boolean(range?.error)}
      header={<DayListHeader {...list} userId={userId} hideTotals={admin} />}
    />
  );
});

/** The same with the days before and after it a swipe away. */
export const WorkDaySwiperUser = (list: Omit<UserAgendaProps, 'currentDate' | 'isInactive'>) => (
  <DateSwiper
    dateKey={list.dateKey}
    renderItem={({ item, index }) => <UserAgenda {...list} currentDate={item} isInactive={index !== 1} />}
  />
);

/** How the load of a member's current range stands. */
export function getRangeState(state: RootState, props: SelectorProps) {
  const range = getDateRange(state, props);
  return range && props.userId
    ? state.workDays.employeeListState.get(props.userId)?.get(formatDateRange(range))
    : undefined;
}
