import { type RefObject, useEffect, useRef, useState } from 'react';
import { Platform, type View } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { useIsCovered } from '@/components/hosts/ModalLayer';
import { SvgIds } from '@/components/icons/Icon';
import { ActionButton } from '@/components/screen/ActionButton';
import { colors } from '@/components/theme';
import { useDimensions } from '@/components/theme/useDimensions';
import { ListFilters } from '@/domain/company/companySwitches';
import { toDay } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { canEditTimesheets } from '@/domain/workDays/clockRules';
import { getClockInCache } from '@/features/workdays';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getCompany, getFeatures, isAdmin } from '@/store/selectors';
import { PlannerActionOptionsButton, PlannerButtons } from './PlannerActionOptionsButton';

interface StopClockProps {
  /** Whose clock is watched. */
  userId: string;
  currentDate: string;
  selectedListFilter: ListFilters;
  /** Shows the timesheets of the day on which the clock runs, or is about to. */
  goToActiveTimer: (date: string) => void;
  onStop: (timer: WorkDay) => void;
  /** Also for "Clock In". */
  onAddWorkDay: (employeeId?: string) => void;
  onAddSchedule: () => void;
  scrollY: SharedValue<number>;
  disableScheduling?: boolean;
  selectEmployeeForWorkDay?: boolean;
  /** Offers "Clock In" while no clock runs. */
  showStopClockOption?: boolean;
}

/** The add button, and beside it the way to a running work day. */
export function StopClock(props: StopClockProps) {
  const { currentDate, selectedListFilter, onAddWorkDay, onAddSchedule, selectEmployeeForWorkDay } = props;
  const { webLayout } = useDimensions();
  const features = useAppSelector(getFeatures);
  const canEdit = useAppSelector((state) => canEditTimesheets(getCompany(state), isAdmin(state)));
  const timer = useTimer(props.userId);
  const stopRef = useRef<View>(null);
  const addRef = useRef<View>(null);
  useNextFocus(Boolean(timer), stopRef, addRef);

  const stop = (running: WorkDay) => {
    const isShown = selectedListFilter === ListFilters.timesheet && currentDate === running.queryDate;
    if (!isShown) props.goToActiveTimer(running.queryDate);
    props.onStop(running);
  };
  /** It starts now, whichever day is on show. */
  const clockIn = () => {
    props.goToActiveTimer(toDay());
    onAddWorkDay();
  };
  const stopButton = timer && (
    <ActionButton
      ref={stopRef}
      svgId={SvgIds.stopclock}
      color={colors.red}
      title={t('common:clock_out')}
      onPress={() => stop(timer)}
    />
  );
  return (
    <PlannerButtons scrollY={props.scrollY}>
      {!webLayout && stopButton}
      <PlannerActionOptionsButton
        ref={addRef}
        {...{ onAddWorkDay, onAddSchedule, selectEmployeeForWorkDay }}
        onClockIn={clockIn}
        schedulingEnabled={features.scheduling && !props.disableScheduling}
        timesheetsEnabled={features.timesheets && (!timer || canEdit)}
        stopClock={!timer && props.showStopClockOption}
        isCompact={Boolean(timer) && !webLayout}
      />
      {webLayout && stopButton}
    </PlannerButtons>
  );
}

function useTimer(userId: string): WorkDay | null {
  const pin = useAppSelector((state) => getCompany(state).pin);
  const [timer, setTimer] = useState<WorkDay | null>(null);
  useEffect(() => (pin ? getClockInCache().listenToWorkDayTimer(pin, userId, setTimer) : undefined), [pin, userId]);
  return timer?.employeeID === userId ? timer : null;
}

/**
 * In the browser: once the dialog has closed in which somebody clocked in or out, the keyboard goes on at the button for what comes
 * next. What opened the dialog keeps the focus if it is no such button, as a row of the list.
 */
function useNextFocus(isRunning: boolean, stopRef: RefObject<View | null>, addRef: RefObject<View | null>): void {
  const isCovered = useIsCovered();
  const latest = useUpdatedRef(isRunning);
  const before = useRef<boolean>(undefined);
  useEffect(() => {
    const wasRunning = before.current;
    before.current = isCovered ? latest.current : undefined;
    if (Platform.OS !== 'web' || isCovered || wasRunning === undefined || wasRunning === latest.current) return;
    const [last, next] = wasRunning ? [stopRef, addRef] : [addRef, stopRef];
    const { activeElement } = document;
    const isFree = !activeElement || activeElement === document.body || activeElement.matches('[role=main]');
    if (isFree || activeElement === (last.current as unknown)) next.current?.focus();
  }, [isCovered, latest, stopRef, addRef]);
}
