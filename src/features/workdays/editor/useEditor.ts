import { useEffect, useEffectEvent, useReducer, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { endDoubleTap } from '@/components/dialogs/doubleTaps';
import { useSheet } from '@/components/hooks/useSheet';
import { useOnChange, useUpdatedRef } from '@/components/hooks/hooks';
import { addDays, toDay } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { canClockIn, canClockOut, canEditTimesheets, canStartLunch } from '@/domain/workDays/clockRules';
import { buildDefaultWorkDay } from '@/domain/workDays/defaultWorkDay';
import { joinOvernightShift, leaveOutOthers } from '@/domain/workDays/joinOvernightShift';
import { listsBreaks } from '@/domain/workDays/lunchTimer';
import { getHalfIds } from '@/domain/workDays/splitOvernightShift';
import { fileWorkDay, isHalf } from '@/domain/workDays/workDayPaths';
import { notify } from '@/services/reporting/notify';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { isAdmin, isGpsTimesheetsEnabled } from '@/store/selectors/company';
import { getActiveUser, getCompany, getJobs } from '@/store/selectors/getters';
import { jobPickerList } from '@/store/selectors/jobs';
import { getWorker } from '@/store/selectors/people';
import { getHereOAuth } from '../geocoding/hereOAuth';
import { loadWorkDaysEmployee } from '../listeners/workDays';
import { getClockInCache } from '../offline/clockInCache';
import { type ClockInEntries, toRecord } from '../offline/entries';
import { findListed } from '../operations/clock';
import { getWorkDay, getWorkDays } from '../operations/readWorkDays';
import { dropOvertaken } from '../provider/unansweredClockOut';
import { constructState, editorReducer, isSameShift } from './editorState';
import type { WorkDayModalProps } from './workDayModalProps';

export type Editor = ReturnType<typeof useEditor>;

/** The state of one opening of the editor, kept up with the running record, and what follows from it. */
export function useEditor(props: WorkDayModalProps) {
  const { visible, currentDate, jobId } = props;
  const store = useAppDispatch();
  const company = useAppSelector(getCompany);
  const admin = useAppSelector(isAdmin);
  const gps = useAppSelector(isGpsTimesheetsEnabled);
  const activeUserId = useAppSelector((state) => getActiveUser(state).id) ?? '';
  // A host may let go of both while the sheet fades out.
  const [record, setRecord] = useState(props.workDay ?? undefined);
  const [userId] = useState(record?.employeeID ?? props.userId ?? activeUserId);
  const user = useAppSelector((state) => getWorker(state, { userId }));
  const hasJobs = useAppSelector((state) => jobPickerList(state).length > 0);
  const canEdit = canEditTimesheets(company, admin);
  const { pin } = company;

  const [state, dispatch] = useReducer(editorReducer, undefined, () => {
    const day = canEdit && currentDate ? currentDate : toDay();
    return constructState(
      record ?? buildDefaultWorkDay(pin, userId, day, activeUserId, jobId ? { jobId } : {}),
      !record,
      props.pressed,
    );
  });
  const { opened, workDay, workDayTimer } = state;
  const job = useAppSelector((root) => getJobs(root)[workDay.jobId ?? '']);

  const [twin, setTwin] = useState<'loading' | 'failed' | undefined>(record && isHalf(record) ? 'loading' : undefined);
  useEffect(() => {
    if (!record || twin !== 'loading') return;
    store(findTwin(record)).then(
      (found) => {
        dispatch({ type: 'open', record: joinOvernightShift(record, found) });
        setTwin(undefined);
      },
      () => setTwin('failed'),
    );
  }, [record, store, twin]);

  const alert = useAlert();
  const pressed = useUpdatedRef(state.pressed);
  const onTimer = useEffectEvent(async (timer: WorkDay | null) => {
    dispatch({ type: 'timer', timer });
    if (!opened?.startDate || isSameShift(opened, timer)) return;
    // Another page of the browser may have answered, and not have sent that yet.
    if (pressed.current) await getClockInCache().settle(opened).catch(notify);
    // The list may be behind, and "none" is also all that a device without a connection knows.
    const found = await getWorkDays(pin, [opened.id, ...getHalfIds(opened.id)]).catch(() => undefined);
    if (!found) return;
    const [stored, half = null] = leaveOutOthers(found, [opened.employeeID]);
    if (stored?.startDate) return;
    const ended = stored && isHalf(stored) ? joinOvernightShift(stored, half) : stored;
    if (pressed.current) {
      dispatch({ type: 'hide', sheet: 'clockOutBreak' });
      store(dropOvertaken(pressed.current, ended, alert));
    }
    if (!ended || !canEdit) return dispatch({ type: 'ended', record: null });
    setRecord(stored);
    dispatch({ type: 'ended', record: ended });
  });
  useEffect(() => {
    if (visible && pin) return getClockInCache().listenToWorkDayTimer(pin, userId, (timer) => void onTimer(timer));
  }, [visible, pin, userId]);

  const runningClock = useSheet<WorkDay>();
  /** Nobody clocks in beside a clock that still runs: this leads to it. What the form was opened for waits under that. */
  const openRunning = () => {
    if (!workDayTimer) return;
    // "Clock Out" may come under the finger.
    endDoubleTap();
    runningClock.open(workDayTimer);
  };

  /** The clock has been ended here, and there is something to ask, or to correct. */
  const goOnWith = (ended: WorkDay) => {
    setRecord(fileWorkDay(company, ended)[0]);
    // Nothing is unsaved any more: a break that was typed stands in it.
    dispatch({ type: 'open', record: ended });
  };

  // Sent late, it may have become part of a clock that somebody else had begun for her, and has the id of that since.
  const endedId = opened && !opened.startDate ? opened.id : undefined;
  const onEntries = useEffectEvent((entries: ClockInEntries) => {
    const joined = Object.values(entries).find(({ formerId }) => formerId === endedId);
    if (!joined || joined.startDate) return;
    const shift = toRecord(joined);
    setRecord(fileWorkDay(company, shift)[0]);
    dispatch({ type: 'ended', record: shift });
  });
  useEffect(() => {
    if (visible && endedId) return getClockInCache().listenToEntries((entries) => onEntries(entries));
  }, [visible, endedId]);

  const { date } = workDay;
  const hasEarliestStart = Boolean(canEdit && company.minimumStartTime);
  // A start after midnight may go on after a shift of the evening before, which the list behind need not hold.
  useEffect(() => {
    if (hasEarliestStart) return store(loadWorkDaysEmployee(userId, { start: addDays(date, -1), end: date }));
  }, [hasEarliestStart, store, userId, date]);

  useEffect(() => {
    if (gps)
      getHereOAuth()
        .authenticate()
        .catch(() => {});
  }, [gps]);

  const showClockIn = canClockIn(opened, workDayTimer, user, company.timeFormatOption, gps);
  const showClockOut = canClockOut(opened);
  useOnChange(canEdit, () => !canEdit && showClockIn && dispatch({ type: 'clockingIn', on: true }));

  const isOwn = userId === activeUserId;
  const timerActive = Boolean(workDay.startDate || workDay.lunchStartDate);
  return {
    state,
    dispatch,
    /** As the host handed it over: of a split shift one half. */
    record,
    /** Somebody who was deleted still has work days to correct, but gets no new ones. */
    status: twin ?? (user || record ? undefined : 'loading'),
    retry: () => setTwin('loading'),
    openRunning,
    runningClock,
    goOnWith,
    round: () => company.quarterHourRounding && dispatch({ type: 'round' }),
    company: { ...company, showBreakTimes: listsBreaks(opened ?? {}, company) },
    user,
    userId,
    activeUserId,
    job,
    isOwn,
    isAdmin: admin,
    showsUser: admin && (!isOwn || props.alwaysShowUser),
    canEdit,
    /** Entered anew, a day that was paid would be due again. */
    canDelete: Boolean(opened) && (admin || !opened?.paid),
    timerActive,
    showDates: canEdit && !timerActive,
    /** A clock starts now: another day, or times that were entered before, would look as if they counted. */
    hidesTimes: state.clockingIn && !opened,
    showJobs: hasJobs || admin || Boolean(company.openJobAccess),
    showClockIn,
    showClockOut,
    showStartLunch: canStartLunch(opened, company),
    showLocation: gps && isOwn && (showClockIn || showClockOut),
  };
}

/** The other half of a split shift; null when it is gone. The lists have it even before the server does. */
function findTwin(half: WorkDay): AppThunk<Promise<WorkDay | null>> {
  return async (_, getState) => {
    const id = half.overnightEndId ?? half.overnightStartId ?? '';
    const day = half.overnightEndDate ?? half.overnightStartDate ?? '';
    const { pin } = getCompany(getState());
    const held = findListed(getState(), { ...half, id, queryDate: day });
    // A day that is not on show is not kept up, so its copy may be old.
    if (held && (half.offline || !getState().network.connected)) return held;
    return (await getWorkDay(pin, id)) ?? held ?? null;
  };
}
