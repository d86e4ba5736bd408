/*
 * Shows the schedules in a landscape list in the wide layout and in a swiper in the narrow one,
 * both fed from one set of props. Selecting a schedule hands its id to the planner's editor, while
 * its instructions open in a sheet held here.
 */
import { useCallback, useMemo } from 'react';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { useDimensions } from '@/components/theme/useDimensions';
import type { Schedule } from '@/domain/records/schedule';
import { InstructionsModal, ScheduleLandscapeList, ScheduleSwiper } from '@/features/scheduling/views';
import type { Planner } from './usePlanner';
import { useSheet } from '@/components/hooks/useSheet';

interface PlannerSchedulesProps {
  planner: Planner;
  userId?: string;
  jobId?: string;
  topOffset: number;
  emptyText: string;
}

/** The schedules of a planner's day, with the sheet of their tasks. */
export function PlannerSchedules({ planner, userId, jobId, topOffset, emptyText }: PlannerSchedulesProps) {
  const { dateKey, currentDate, editSchedule, onTimeOffPress } = planner;
  const { width, height, webLayout } = useDimensions({ withDrawer: true });
  const instructions = useSheet<Schedule>();
  const onScheduleSelect = useCallback(({ id }: Schedule) => editSchedule(id), [editSchedule]);
  // Goes to the swiper only; the landscape list is given no empty text.
  const empty = useMemo(() => <EmptyText svgId={SvgIds.schedules} title={emptyText} />, [emptyText]);
  const list = {
    userId,
    jobId,
    topOffset,
    onScheduleSelect,
    onTimeOffPress,
    hideJob: jobId !== undefined,
    onJobPress: planner.onJobPress,
    openInstructionsModal: instructions.open,
  };
  // Employees can be pressed only in the wide list, and only without a `userId`, since with one
  // the planner is that user's already. A measured width of 1200 gives the list a `width` of 400.
  return (
    <>
      {webLayout ? (
        <ScheduleLandscapeList
          {...list}
          {...{ currentDate, height }}
          width={width / 3}
          onScroll={planner.onScroll}
          onEmployeeSelect={userId ? undefined : planner.onUserPress}
        />
      ) : (
        <ScheduleSwiper {...list} dateKey={dateKey} scrollY={planner.scrollY} ListEmptyComponent={empty} />
      )}
      <InstructionsModal {...instructions.modal} schedule={instructions.subject} date={currentDate} />
    </>
  );
}
