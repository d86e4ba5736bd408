import { memo } from 'react';
import { useOnChange } from '@/components/hooks/hooks';
import { DateSwiper } from '@/features/calendar/views';
import { useAppSelector } from '@/store/hooks';
import { workDaysDaily, workDaysJob } from '@/store/selectors';
import { DayListHeader } from './DayListHeader';
import { getDayState, getLastLoaded, useDayLoad } from './useDayLoad';
import { type DayListProps, WorkDayRows } from './WorkDayRows';

export interface WorkDaysListProps extends DayListProps {
  /** Without one the list is the whole company's. */
  jobId?: string;
}

/** A day of the company or of a job, which it keeps loaded. */
export const WorkDaysList = memo(function WorkDaysList({ jobId, ...list }: WorkDaysListProps) {
  const { currentDate, isInactive = false } = list;
  const selectWorkDays = jobId === undefined ? workDaysDaily : workDaysJob;
  const workDays = useAppSelector((state) => selectWorkDays(state, { currentDate, jobId }));
  const hasFailed = useAppSelector((state) => Boolean(getDayState(state, currentDate, jobId)?.error));
  const isUnknown = useAppSelector((state) => state.network.connected && !getLastLoaded(state, currentDate, jobId));
  const reload = useDayLoad(currentDate, jobId, isInactive);
  useOnChange(list.focusedWorkDay, (id) => id && reload());
  return (
    <WorkDayRows
      {...list}
      jobId={jobId}
      workDays={workDays}
      isPending={isUnknown}
      hasFailed={hasFailed}
      onRefresh={reload}
      header={<DayListHeader {...list} jobId={jobId} />}
    />
  );
});

/** The same with the days before and after it a swipe away. */
export const WorkDaySwiper = ({ focusedWorkDay, ...list }: Omit<WorkDaysListProps, 'currentDate' | 'isInactive'>) => (
  <DateSwiper
    dateKey={list.dateKey}
    renderItem={({ item, index }) => (
      <WorkDaysList
        {...list}
        currentDate={item}
        isInactive={index !== 1}
        focusedWorkDay={index === 1 ? focusedWorkDay : undefined}
      />
    )}
  />
);
