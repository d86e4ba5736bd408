import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { alertCommonError, presentAlert } from '@/domain/platform/alerts';
import type { WorkDay } from '@/domain/records/workDay';
import { deepEqual } from '@/domain/utils/collections';
import { changedFields } from '@/domain/utils/mergeChanges';
import { confirmWorkDayDelete } from '@/domain/workDays/confirmations';
import { getLunchTimeFromBreaks } from '@/domain/workDays/durations';
import { t } from '@/i18n';
import { useAppDispatch } from '@/store/hooks';
import type { LocationResult } from '../location/useGeoPosition';
import { updateWorkDay } from '../operations/clock';
import { isHalf } from '../operations/workDayPaths';
import { deleteWorkDay } from '../operations/workDays';
import { endClockOutReminder } from '../provider/clockOutReminder';
import type { RunningEvent } from '../provider/workDayOperations';
import { useWorkDayOperations } from '../provider/WorkDayProvider';
import { hasUnsavedChanges } from './editorState';
import { executeOnce, releaseGuard } from './executeOnce';
import type { Editor } from './useEditor';
import { clockOutBreaksErrors, type Fault, FAULT_TEXTS, recordsTimes, workDayErrors } from './workDayErrors';
import type { WorkDayModalProps } from './workDayModalProps';

export type Saves = ReturnType<typeof useSaves>;

/** The break entry must be gone before a camera can open. */
const CLOCK_OUT_DELAY = 500;

/** What the editor's buttons do. */
export function useSaves(editor: Editor, { visible, onRequestClose }: WorkDayModalProps) {
  const { state, dispatch, company, userId: employeeId } = editor;
  const { opened, workDay, hours, minutes } = state;
  const store = useAppDispatch();
  const alert = useAlert();
  const operations = useWorkDayOperations();
  const [location, setLocation] = useState<LocationResult>();
  const [isResuming, setResuming] = useState(false);
  const hasSaved = useRef(false);
  const event = { workDay, employeeId, gpsPosition: location?.position };
  const checks = { ...company, isPending: editor.user?.pending, needsJob: company.jobRequired && editor.showJobs };
  const dataChanged = hasUnsavedChanges(state);

  const passes = (fault?: Fault): boolean => {
    const marks = fault?.marks ?? {};
    if (!deepEqual(marks, state.marks)) dispatch({ type: 'mark', marks });
    if (fault) presentAlert(alert, t(FAULT_TEXTS[fault.kind][0]), t(FAULT_TEXTS[fault.kind][1]), t);
    return !fault;
  };
  const save = (operation: () => Promise<void> | void, isClockIn = false) =>
    // A sheet that fades out can still be pressed.
    void (
      visible &&
      executeOnce(() => {
        hasSaved.current = true;
        if (passes(workDayErrors(state, checks, isClockIn))) return operation();
      })
    );
  const saveRunning = (operation: (running: RunningEvent) => Promise<void> | void) => () =>
    save(() => (opened?.startDate ? operation({ ...event, previousWorkDay: opened }) : alertCommonError(alert, t)));

  const clockOut = saveRunning((running) => {
    const { startTime, lunchTime, lunchStartDate } = workDay;
    const lacksBreak = company.breakRequired && recordsTimes(company) && startTime && !lunchTime && !lunchStartDate;
    return lacksBreak ? dispatch({ type: 'show', sheet: 'clockOutBreak' }) : operations.clockOut(running);
  });
  const resume = useEffectEvent(() => {
    setResuming(false);
    releaseGuard();
    clockOut();
  });
  useEffect(() => {
    if (!isResuming || !visible) return;
    const timer = setTimeout(() => resume(), CLOCK_OUT_DELAY);
    return () => clearTimeout(timer);
  }, [isResuming, visible]);
  useEffect(() => (visible ? releaseGuard : undefined), [visible]);

  const submitBreak = (lunchTime: string) => {
    dispatch({ type: 'submitBreak', lunchTime });
    if (state.sheet === 'clockOutBreak') setResuming(true);
  };

  const onSubmit = () => {
    if (opened && !dataChanged) onRequestClose();
    else if (editor.timerActive) saveRunning(operations.editWorkDayTimer)();
    else save(() => operations.submitWorkDay({ ...event, previousWorkDay: opened, hours, minutes }));
  };

  return {
    location,
    setLocation,
    dataChanged,
    /** A clock-out goes on in a moment. */
    isResuming,
    /** This opening has started a save, and so answers for how it ends. */
    hasSaved: () => hasSaved.current,
    onSubmit,
    clockOut,
    submitBreak,
    // Breaks that were typed before switching to the clock belong to no shift.
    clockIn: () => save(() => operations.clockIn({ ...event, workDay: { ...workDay, breaks: null } }), true),
    startLunch: saveRunning(operations.startLunch),
    endLunch: saveRunning(operations.endLunch),

    submitBreakTimes() {
      if (passes(clockOutBreaksErrors(workDay, company))) submitBreak(getLunchTimeFromBreaks(workDay.breaks));
    },

    /** Job, notes and tasks, which a running work day saves at once. */
    changeDetails(changes: Partial<WorkDay>, alreadySaved = false) {
      if (alreadySaved && opened?.startDate) return; // The timer's listener has brought it, and maybe more since.
      if (Object.keys(changedFields(workDay, { ...workDay, ...changes })).length === 0) return;
      dispatch({ type: 'details', changes });
      if (opened?.startDate) store(updateWorkDay(opened, changes)).catch(() => alertCommonError(alert, t));
    },

    async handleDelete() {
      if (!opened || !(await confirmWorkDayDelete(alert, t))) return;
      if (editor.isOwn && opened.startDate) void endClockOutReminder(false);
      hasSaved.current = true;
      // The lists know a split shift by its halves.
      await store(deleteWorkDay(editor.record && isHalf(editor.record) ? editor.record : opened));
    },

    handleRequestClose() {
      if (!dataChanged) return onRequestClose();
      alert(t('common:unsaved_changes_title'), t('common:unsaved_changes_message'), [
        { text: t('common:save'), onPress: onSubmit },
        { text: t('common:dont_save'), onPress: onRequestClose },
        { text: t('common:cancel'), style: 'cancel' },
      ]);
    },
  };
}
