import { type Ref, useEffect, useEffectEvent, useImperativeHandle } from 'react';
import { useIsCovered } from '@/components/hosts/ModalLayer';
import { useSheet } from '@/components/hooks/useSheet';
import type { DateKeys } from '@/domain/constants';
import type { WorkDay } from '@/domain/records/workDay';
import { startNewDay } from '@/features/calendar';
import { ScheduleDetailModal } from '@/features/scheduling/views';
import { WorkDayModal } from '@/features/workdays/views';
import { onReturn } from '@/services/device/onReturn';
import { useAppDispatch } from '@/store/hooks';
import { useNewDay } from './useNewDay';

export interface EditorsHandle {
  openWorkDay: (opened: { workDay?: WorkDay; userId?: string }) => void;
  /** Without an id a new one. */
  openSchedule: (id?: string) => void;
}

interface PlannerEditorsProps {
  ref: Ref<EditorsHandle>;
  dateKey: DateKeys;
  currentDate: string;
  userId?: string;
  jobId?: string;
}

/** A planner's two editors. What they show is known here alone: the whole planner would render again whenever one opens or closes. */
export function PlannerEditors({ ref, dateKey, currentDate, userId, jobId }: PlannerEditorsProps) {
  const workDay = useSheet<{ workDay?: WorkDay; userId?: string }>();
  const schedule = useSheet<string | undefined>();
  const [openWorkDay, openSchedule] = [workDay.open, schedule.open];
  useImperativeHandle(ref, () => ({ openWorkDay, openSchedule }), [openWorkDay, openSchedule]);
  return (
    <>
      <DayFollower dateKey={dateKey} isEditing={workDay.modal.visible || schedule.modal.visible} />
      <WorkDayModal
        {...workDay.modal}
        workDay={workDay.subject?.workDay}
        userId={workDay.subject?.userId ?? userId}
        currentDate={currentDate}
        jobId={jobId}
        alwaysShowUser={!userId}
      />
      <ScheduleDetailModal
        {...schedule.modal}
        {...{ currentDate, dateKey }}
        scheduleId={schedule.subject}
        initialUserId={userId}
        initialJobId={jobId}
      />
    </>
  );
}

/** Renders nothing, so that each dialog that opens or closes anywhere costs nothing. */
function DayFollower({ dateKey, isEditing }: { dateKey: DateKeys; isEditing: boolean }) {
  const dispatch = useAppDispatch();
  // A dialog may hold a text for one of the day's rows.
  const isCovered = useIsCovered();
  useNewDay(dateKey, isEditing || isCovered);
  const comeBack = useEffectEvent(() => void (isEditing || dispatch(startNewDay(dateKey))));
  useEffect(() => onReturn(() => comeBack()), []);
  return null;
}
