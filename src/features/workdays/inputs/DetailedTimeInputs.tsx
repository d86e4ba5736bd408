import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import type { OffsetTime } from '@/domain/dates/dates';
import type { WorkDay } from '@/domain/records/workDay';
import { t } from '@/i18n';
import type { Marks } from '../editor/editorState';
import type { TimeField } from '../editor/editTimes';
import { MissingField } from '../editor/MissingField';
import { TimePair } from './TimePair';
import { WorkDayBreaksInput, type WorkDayBreaksInputProps } from './WorkDayBreaksInput';

interface DetailedTimeInputsProps {
  workDay: WorkDay;
  marks: Marks;
  /** With it the breaks are listed, else entered as minutes. */
  breaksInput?: WorkDayBreaksInputProps;
  onChangeTime: (field: TimeField) => (time: OffsetTime) => void;
  onChangeLunchTime: (text: string) => void;
  onBlurLunchTime: () => void;
}

/** Start, end and breaks, for companies that record clock times. */
export function DetailedTimeInputs({ workDay, marks, breaksInput, ...on }: DetailedTimeInputsProps) {
  const field = (name: TimeField, title: string) => ({
    title,
    time: workDay[name],
    error: marks[`${name}Incomplete`],
    modalProps: { initialDate: workDay.date, isStartTime: name === 'startTime' },
    onChangeTime: on.onChangeTime(name),
  });
  return (
    <>
      <MissingField isMissing={marks.startTimeIncomplete || marks.endTimeIncomplete}>
        <TimePair
          start={field('startTime', t('timeSheet:start_time'))}
          end={field('endTime', t('timeSheet:end_time'))}
        />
      </MissingField>
      {breaksInput ? (
        <WorkDayBreaksInput {...breaksInput} />
      ) : (
        <MissingField isMissing={marks.lunchTimeIncomplete}>
          <ModalTextInput
            numberInput="minutes"
            svgId={SvgIds.coffee}
            placeholder={t('work_day:break_minutes')}
            keyboardType="number-pad"
            value={workDay.lunchTime ?? ''}
            error={marks.lunchTimeIncomplete}
            onChangeText={on.onChangeLunchTime}
            onBlur={on.onBlurLunchTime}
          />
        </MissingField>
      )}
    </>
  );
}
