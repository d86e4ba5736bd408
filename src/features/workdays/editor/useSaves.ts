import { useEffect, useEffectEvent, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { deletedText, useFormWrite, useOverlappingWrites } from '@/components/dialogs/useWrite';
import { useIsOpen } from '@/components/dialogs/withFreshStart';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { instantOf } from '@/domain/dates/dates';
import { formatTime, localizedMoment } from '@/domain/dates/localizedDates';
import { isOver } from '@/domain/dates/shownDay';
import { toMinutes } from '@/domain/pay/breakShares';
import { alertCommonError, presentAlert } from '@/domain/platform/alerts';
import type { WorkDay } from '@/domain/records/workDay';
import { deepEqual } from '@/domain/utils/collections';
import { isDeletedMeanwhile, isServerFull } from '@/domain/utils/errors';
import { changedFields } from '@/domain/utils/mergeChanges';
import { getMomentTime, toRecordTime } from '@/domain/workDays/clockTime';
import { confirmWorkDayDelete } from '@/domain/workDays/confirmations';
import { getLunchTimeFromBreaks } from '@/domain/workDays/durations';
import { readBreakMinutes } from '@/domain/workDays/shiftLog';
import { began } from '@/domain/workDays/shiftSpan';
import { isHalf } from '@/domain/workDays/workDayPaths';
import { t } from '@/i18n';
import { useAppDispatch } from '@/store/hooks';
import type { WaitingPress } from '../clock/ClockInSection';
import type { LocationResult } from '../location/useGeoPosition';
import { updateWorkDay } from '../operations/clock';
import { DoubleHours } from '../operations/doubleHours';
import { deleteWorkDay } from '../operations/workDays';
import { endClockOutReminder } from '../provider/clockOutReminder';
import { NoClockPhoto } from '../provider/clockPhoto';
import { lastsDays } from '../provider/findDoubt';
import { nameHours, tellRunning } from '../provider/useOverruledNotice';
import { findStanding, forgetClockOut, keepClockOut, type PressedClockOut } from '../provider/pressedClockOut';
import { ClockRuns, type PressedEvent, type RunningEvent, type WorkDayOperations } from '../provider/workDayOperations';
import { askDay } from './askDay';
import { editorReducer, hasUnsavedChanges, roundTyped } from './editorState';
import type { Editor } from './useEditor';
import type { WorkDayModalProps } from './workDayModalProps';
import { type Fault, FAULT_TEXTS, requiresBreak, workDayBreaksErrors, workDayErrors } from './workDayErrors';

export type Saves = ReturnType<typeof useSaves>;

/** A question or a camera over a sheet that fades out would go with it. */
const sheetGone = () => new Promise<void>((resolve) => setTimeout(resolve, 500));

/** What the editor saves, and what it says when that fails. */
const FAILURES = {
  entry: 'errors:common_message',
  clockIn: 'work_day:work_day_timer_start_error',
  clockOut: 'work_day:work_day_timer_end_error',
  break: 'work_day:problem_submitting_work_day',
  correction: 'work_day:problem_submitting_work_day',
  deletion: 'work_day:problem_deleting_work_day',
} as const;

type Save = keyof typeof FAILURES;

/** The device keeps these, and sends them later. */
const CLOCK_EVENTS: readonly Save[] = ['clockIn', 'clockOut', 'break'];

/** What the editor's buttons do. */
export function useSaves(editor: Editor, operations: WorkDayOperations, props: WorkDayModalProps) {
  const { visible, onRequestClose, correctsClock } = props;
  const { state, dispatch, company, userId: employeeId } = editor;
  const { opened, workDay, pressed } = state;
  const store = useAppDispatch();
  const alert = useAlert();
  const [location, setLocation] = useState<LocationResult | null>();
  const [waiting, setWaiting] = useState<WaitingPress>();
  /** Other hours of the same time, by their ids. */
  const [told, setTold] = useState<readonly string[]>([]);
  const [refusals, setRefusals] = useState(0);
  const { busy, running, write, writeStep } = useFormWrite<Save>({ visible, onRequestClose });
  const isOpen = useIsOpen(visible);
  const writeDetails = useOverlappingWrites();
  const event = { workDay, employeeId, gpsPosition: location?.position };
  const checks = { ...company, isPending: editor.user?.pending, needsJob: company.jobRequired && editor.showJobs };
  const dataChanged = hasUnsavedChanges(state);
  const shown = useUpdatedRef(opened);

  const passes = (fault?: Fault): boolean => {
    const marks = fault?.marks ?? {};
    if (!deepEqual(marks, state.marks)) dispatch({ type: 'mark', marks });
    if (!fault) return true;
    setRefusals(refusals + 1);
    presentAlert(alert, t(FAULT_TEXTS[fault.kind][0]), t(FAULT_TEXTS[fault.kind][1]), t);
    return false;
  };
  /** A sheet that fades out can still be pressed. */
  const isReady = (isClockIn = false) => visible && !busy && passes(workDayErrors(state, checks, isClockIn));
  const save = (what: Save, run: (onKept: () => void) => Promise<void>, attempt = write) =>
    attempt(run, {
      button: what,
      failure(error) {
        if (error instanceof NoClockPhoto) return undefined;
        // An open editor says so itself to whoever came to clock in.
        if (error instanceof ClockRuns) {
          return isOpen() && editor.isOwn
            ? undefined
            : { title: store(nameHours(employeeId)), message: tellRunning(error.start) };
        }
        if (isDeletedMeanwhile(error)) return deletedText();
        if (isServerFull(error) && CLOCK_EVENTS.includes(what))
          return { title: t('work_day:server_full'), message: t('work_day:server_full_message') };
        if (error instanceof DoubleHours) {
          const title = store(nameHours(employeeId));
          // Nobody knows yet which of its times these would share. Where hours alone are recorded, they are others.
          const start = error.found.find(({ startTime, startDate }) => startTime && startDate)?.startDate;
          if (start) return { title, message: tellRunning(start) };
          setTold([...told, ...error.found.map(({ id }) => id)]);
          return { title, message: t('work_day:double_hours', { date: nameTimes(error.found) }) };
        }
        return { title: t('common:network_error'), message: t(FAILURES[what]) };
      },
    });
  const saveRunning = (
    what: Save,
    operation: (event: RunningEvent, onKept: () => void) => Promise<void>,
    time?: number,
  ) => {
    if (!opened?.startDate) return alertCommonError(alert, t);
    void save(what, (onKept) => operation({ ...event, previousWorkDay: opened, time }, onKept));
  };

  const endSooner = () => dispatch({ type: 'endSooner' });
  /** What was pressed stands, whether or not anybody answers. Whoever says that it is not right corrects it next. */
  const askHours = async (ended: WorkDay, time: number) => {
    if (!isOpen()) return;
    const isRight = await operations.confirmClockOut(ended, time, () => shown.current ?? ended);
    if (isRight === false && !editor.canEdit && hasOnlyTypedBreak(ended)) return enterBreak();
    if (isRight === false && lastsDays(ended)) endSooner();
    const isToCorrect = editor.canEdit && (isRight === undefined ? correctsClock : !isRight);
    if (!isToCorrect && isOpen()) onRequestClose();
  };
  const enterBreak = () => dispatch({ type: 'show', sheet: 'clockOutBreak' });
  const endClock = async (press: PressedEvent, asked?: PressedClockOut) => {
    const goesOn = (correctsClock && editor.canEdit) || operations.isInDoubt(press);
    const forget = () => asked && forgetClockOut(asked);
    const end = async (onKept: () => void) => {
      if (asked) await sheetGone();
      await operations.clockOut(press, (ended) => {
        forget();
        if (goesOn) editor.goOnWith(ended);
        onKept();
        if (goesOn) void askHours(ended, press.time);
      });
    };
    await save('clockOut', end, goesOn ? writeStep : write);
    // Without its photo it is called off.
    forget();
  };
  const clockOut = (time = Date.now()) => {
    if (!isReady()) return;
    if (!opened?.startDate) return alertCommonError(alert, t);
    const press = { ...event, previousWorkDay: opened, time };
    const { startTime, lunchTime, lunchStartDate } = workDay;
    const lacksBreak = requiresBreak(company) && startTime && !lunchTime && !lunchStartDate;
    if (!lacksBreak) return void endClock(press);
    const asked = { ...press, account: editor.activeUserId, pin: company.pin ?? '' };
    keepClockOut(asked);
    dispatch({ type: 'show', sheet: 'clockOutBreak', pressed: asked });
  };
  /** It ends the shift as it was pressed. What has changed since stands beside it, as beside any press that arrives late. */
  const answer = (press: PressedClockOut, { lunchTime, breaks }: WorkDay) =>
    void endClock({ ...press, workDay: { ...press.workDay, lunchTime, breaks } }, press);
  const follow = useEffectEvent((shift: WorkDay) => {
    const standing = pressed && findStanding(pressed, shift, company);
    if (!standing || standing === 'lacksBreak') return;
    dispatch({ type: 'hide', sheet: 'clockOutBreak' });
    if (standing === 'hasBreak') answer(pressed, shift);
    else forgetClockOut(pressed);
  });
  useEffect(() => {
    if (opened) follow(opened);
  }, [opened]);

  const submitBreak = (lunchTime: string) => {
    const entry = { type: 'submitBreak', lunchTime } as const;
    dispatch(entry);
    if (state.sheet !== 'clockOutBreak' || !opened) return;
    const rested = editorReducer(state, entry).workDay;
    if (pressed) return answer(pressed, rested);
    const entered = { workDay: rested, employeeId, previousWorkDay: opened };
    const storeBreak = (release: () => void) =>
      operations.enterBreak(entered, (ended) => {
        editor.goOnWith(ended);
        release();
        void sheetGone().then(() => askHours(ended, instantOf(ended.endTime)));
      });
    void save('break', storeBreak, writeStep);
  };

  const onSubmit = async () => {
    if (opened && !dataChanged) return onRequestClose();
    if (!isReady()) return;
    if (editor.timerActive) return saveRunning('correction', operations.editWorkDayTimer);
    const isAsked = !opened && !state.isDayChosen && isOver(workDay.date);
    const day = isAsked ? await askDay(alert, workDay.date) : workDay.date;
    if (!day) return;
    const choice = { type: 'date', day } as const;
    const dated = isAsked ? editorReducer(state, choice) : state;
    // It is not asked once more when the save is refused.
    if (isAsked) dispatch(choice);
    // On phones a press leaves the keyboard, and the box, as they are.
    const entered = company.quarterHourRounding ? roundTyped(dated) : dated;
    const { hours, minutes } = entered;
    const record = await operations.confirmWorkDay({
      ...event,
      workDay: entered.workDay,
      previousWorkDay: opened,
      hours,
      minutes,
      endSooner,
    });
    if (record) await save('entry', () => operations.submitWorkDay(record, told, opened, editor.record));
  };

  return {
    location,
    /** A position that was found stays when the search goes on. */
    onLocation: (found: LocationResult | null | undefined) => setLocation((held) => found ?? (held || found)),
    waiting,
    setWaiting,
    dataChanged,
    refusals,
    running,
    onSubmit,
    clockOut,
    submitBreak,
    clockIn: (time?: number) => {
      if (!isReady(true)) return;
      // Breaks and tasks that were entered before switching to the clock belong to no shift.
      const started = { ...workDay, breaks: null, tasks: opened ? workDay.tasks : null };
      void save('clockIn', (onKept) =>
        operations.clockIn({ ...event, workDay: started, previousWorkDay: opened, time }, onKept),
      );
    },
    startLunch: (time?: number) => isReady() && saveRunning('break', operations.startLunch, time),
    endLunch: (time?: number) => isReady() && saveRunning('break', operations.endLunch, time),

    submitBreakTimes() {
      const rules = { startOfMinute: true, quarterHourRounding: company.quarterHourRounding };
      const endTime = pressed ? toRecordTime(getMomentTime(pressed.time, rules)) : workDay.endTime;
      const fault = workDayBreaksErrors({ ...workDay, endTime }, company);
      if (passes(fault)) submitBreak(getLunchTimeFromBreaks(workDay.breaks));
    },

    /** Without an answer nobody is clocked out. After that, only who may correct the shift has anything left to do here. */
    leaveBreak() {
      if (!state.sheet) return;
      dispatch({ type: 'hide', sheet: state.sheet });
      if (pressed) forgetClockOut(pressed);
      else if (state.sheet === 'clockOutBreak' && !editor.canEdit) onRequestClose();
    },

    /** Job, notes and tasks, which a running work day saves at once. */
    changeDetails(changes: Partial<WorkDay>, alreadySaved = false) {
      if (alreadySaved && opened?.startDate) return; // The timer's listener has brought it, and maybe more since.
      if (Object.keys(changedFields(workDay, { ...workDay, ...changes })).length === 0) return;
      dispatch({ type: 'details', changes });
      if (opened?.startDate) void writeDetails(() => store(updateWorkDay(opened, changes)));
    },

    async handleDelete() {
      if (busy || !opened) return;
      // The lists know a split shift by its halves.
      const listed = editor.record && isHalf(editor.record) ? editor.record : opened;
      // A shift that is paid only later stays.
      const { paid } = opened;
      if (!(await confirmWorkDayDelete(alert, t, opened))) return;
      if (editor.isOwn && opened.startDate) void endClockOutReminder(false);
      await save('deletion', () => store(deleteWorkDay({ ...listed, paid })));
    },

    handleRequestClose() {
      // A save that is under way cannot be called back.
      if (busy) return onRequestClose();
      if (!(dataChanged || waiting)) return onRequestClose();
      // Whoever leaves now would take it for done.
      const goOnWaiting = () => setWaiting(waiting);
      setWaiting(undefined);
      alert(t('common:unsaved_changes_title'), t('common:unsaved_changes_message'), [
        { text: t('common:save'), onPress: waiting ? goOnWaiting : onSubmit },
        { text: t('common:dont_save'), onPress: onRequestClose },
        { text: t('common:cancel'), style: 'cancel', onPress: goOnWaiting },
      ]);
    },
  };
}

/** What was pressed is corrected by admins alone, where the company has it so. */
const hasOnlyTypedBreak = (ended: WorkDay) => toMinutes(ended.lunchTime) > 0 && readBreakMinutes(ended, ended) === 0;

/** A night has hours on two days. */
function nameTimes(found: readonly WorkDay[]): string {
  const sorted = found.toSorted((one, other) => began(one) - began(other));
  const parts = sorted.flatMap(({ queryDate, startTime, endTime }, place) => [
    queryDate !== sorted[place - 1]?.queryDate && localizedMoment(queryDate).format('LL'),
    startTime && endTime && `${formatTime(startTime)} – ${formatTime(endTime)}`,
  ]);
  return parts.filter(Boolean).join(', ');
}
