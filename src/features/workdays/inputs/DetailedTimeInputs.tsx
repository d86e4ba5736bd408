import { useAlert } from '@/components/dialogs/alert';
import { useToast } from '@/components/feedback/toast';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { instantOf, type OffsetTime, toDay } from '@/domain/dates/dates';
import { getMomentTime } from '@/domain/workDays/clockTime';
import { t } from '@/i18n';
import { useAppDispatch } from '@/store/hooks';
import type { TimeField } from '../editor/editTimes';
import { MissingField } from '../editor/MissingField';
import type { Editor } from '../editor/useEditor';
import { getEarliestStart } from '../provider/earliestStart';
import { TimePair } from './TimePair';
import { WorkDayBreaksInput } from './WorkDayBreaksInput';

/** Start, end and breaks, for companies that record clock times. */
export function DetailedTimeInputs({ editor }: { editor: Editor }) {
  const { state, dispatch, company } = editor;
  const { workDay, marks } = state;
  const alert = useAlert();
  const toast = useToast();
  const store = useAppDispatch();

  /** Puts a picked time under the company's clock rules. */
  const changeTime = (field: TimeField) => (picked: OffsetTime) => {
    const minimumStartTime =
      field === 'startTime' ? store((_, getState) => getEarliestStart(getState(), workDay, picked)) : null;
    const { quarterHourRounding } = company;
    const time = getMomentTime(picked, { startOfMinute: true, quarterHourRounding, minimumStartTime });
    if (getMomentTime(picked, { minimumStartTime }).ms > picked.ms) toast.show(t('work_day:start_time_adjusted_up'));
    const start = instantOf(workDay.startTime);
    const isOnOtherDay = workDay.startTime && workDay.endTime && toDay(workDay.endTime) < toDay(workDay.startTime);
    if (field === 'endTime' && time.ms < start && !isOnOtherDay) {
      const message = `${t('errors:end_time_before_start_time_message')}\n\n${t('work_day:ends_next_day')}`;
      return alert(t('errors:end_time_before_start_time_title'), message);
    }
    dispatch({ type: 'time', field, time, day: toDay(picked) });
  };
  const pick = (field: TimeField, title: string) => ({
    title,
    time: editor.hidesTimes ? null : workDay[field],
    error: marks[`${field}Incomplete`],
    modalProps: { initialDate: workDay.date, isStartTime: field === 'startTime' },
    onChangeTime: changeTime(field),
  });

  return (
    <>
      <MissingField isMissing={marks.startTimeIncomplete || marks.endTimeIncomplete}>
        <TimePair start={pick('startTime', t('timeSheet:start_time'))} end={pick('endTime', t('timeSheet:end_time'))} />
      </MissingField>
      {company.showBreakTimes ? (
        <WorkDayBreaksInput editor={editor} />
      ) : (
        <MissingField isMissing={marks.lunchTimeIncomplete}>
          <ModalTextInput
            numberInput="minutes"
            svgId={SvgIds.coffee}
            placeholder={t('work_day:break_minutes')}
            keyboardType="number-pad"
            value={workDay.lunchTime ?? ''}
            error={marks.lunchTimeIncomplete}
            onChangeText={(text) => dispatch({ type: 'lunchTime', text })}
            onBlur={editor.round}
          />
        </MissingField>
      )}
    </>
  );
}
