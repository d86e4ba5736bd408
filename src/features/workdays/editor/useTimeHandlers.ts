/*
 * Turns times picked in the editor's form into reducer actions. A picked time is first put through
 * the company's rounding and, for a start, the earliest allowed start; only then is it dispatched.
 * Nothing is held here: checks read the work day of the current render, and changes come back
 * through the editor's state.
 */
import { useAlert } from '@/components/dialogs/alert';
import { useToast } from '@/components/feedback/toast';
import { type OffsetTime, instantOf, toDay } from '@/domain/dates/dates';
import { getMomentTime } from '@/domain/workDays/clockTime';
import { t } from '@/i18n';
import { useAppDispatch } from '@/store/hooks';
import type { WorkDayBreaksInputProps } from '../inputs/WorkDayBreaksInput';
import { getEarliestStart } from '../provider/earliestStart';
import { onBreakDay, type TimeField } from './editTimes';
import type { Editor } from './useEditor';

/** Puts picked times under the company's clock rules. */
export function useTimeHandlers({ state: { workDay, marks }, dispatch, company }: Editor) {
  const alert = useAlert();
  const toast = useToast();
  const store = useAppDispatch();
  const rounding = { startOfMinute: true, quarterHourRounding: company.quarterHourRounding };

  const onChangeTime = (field: TimeField) => (picked: OffsetTime) => {
    // Only a start has a lower limit; an end passes null and is just rounded.
    const minimumStartTime =
      field === 'startTime' ? store((_, getState) => getEarliestStart(getState(), workDay, picked)) : null;
    const time = getMomentTime(picked, { ...rounding, minimumStartTime });
    // Computed again without rounding, so that the toast tells of the earliest start alone and not
    // of a quarter hour rounded up.
    if (getMomentTime(picked, { minimumStartTime }).ms > picked.ms) toast.show(t('work_day:start_time_adjusted_up'));
    const start = instantOf(workDay.startTime);
    // With an end already on an earlier day than the start, the order check below is skipped.
    const isOnOtherDay = workDay.startTime && workDay.endTime && toDay(workDay.endTime) < toDay(workDay.startTime);
    // With a start at 22:00, an end of 06:00 picked on the same day is refused: nothing is
    // dispatched and the former end stays.
    if (field === 'endTime' && time.ms < start && !isOnOtherDay) {
      const message = `${t('errors:end_time_before_start_time_message')}\n\n${t('work_day:ends_next_day')}`;
      return alert(t('errors:end_time_before_start_time_title'), message);
    }
    // The day comes from the pick, since rounding shortly before midnight can carry the time into
    // the next day.
    dispatch({ type: 'time', field, time, day: toDay(picked) });
  };

  const confirmDeleteBreak = (index: number) => () => {
    const remove = () => dispatch({ type: 'deleteBreak', index });
    const entry = workDay.breaks?.[index];
    // A break without any times, or an index that has no entry, goes without a question.
    if (!entry?.startTime && !entry?.endTime) return remove();
    alert(t('work_day:delete_break_title'), t('work_day:delete_break_message'), [
      { text: t('common:no') },
      { text: t('common:yes'), onPress: remove },
    ]);
  };

  const breaksInput: WorkDayBreaksInputProps = {
    breaks: workDay.breaks,
    initialDate: workDay.date,
    initialStartTime: workDay.startTime,
    breaksIncomplete: marks.breaksIncomplete,
    invalidBreakRanges: marks.invalidBreakRanges,
    addBreak: () => dispatch({ type: 'addBreak' }),
    deleteBreak: confirmDeleteBreak,
    onChangeTime: (index, field) => (picked) =>
      dispatch({ type: 'breakTime', index, field, time: onBreakDay(workDay, getMomentTime(picked, rounding)) }),
  };

  const round = () => company.quarterHourRounding && dispatch({ type: 'round' });
  return { onChangeTime, breaksInput, round };
}
