/*
 * Connects the dialogs of the schedule editor to its reducer. The one dialog named in the state is
 * visible, and what is picked goes back as an event, so nothing is stored here but the day used
 * for default times. Confirming the first day of a series is left to the caller.
 */
import { useMemo, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { colors } from '@/components/theme';
import { EditModes } from '@/domain/constants';
import { dayjs, toLongTimeText } from '@/domain/dates/dates';
import { getScheduleDates } from '@/domain/schedules/scheduleDates';
import { DateSelectModal, type MarkedDates, TimeSelectModal } from '@/features/calendar/views';
import { EmployeeSelect } from '@/features/employees/views';
import { JobPickerModal } from '@/features/jobs/views';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getJobs } from '@/store/selectors/getters';
import { EditMasterDateAlert } from './EditMasterDateAlert';
import {
  type EditorDialog,
  type EditorEvent,
  type EditorState,
  type ScheduleForm,
  standsForAnyWeek,
} from './editorState';

interface EditorDialogsProps {
  state: EditorState;
  send: (event: EditorEvent) => void;
  onConfirmMaster: () => void;
}

/** The pickers and the question that the schedule editor opens, one at a time. */
export function EditorDialogs({ state, send, onConfirmMaster }: EditorDialogsProps) {
  const { form, edit, lastEditedDate } = state;
  const alert = useAlert();
  const job = useAppSelector((store) => getJobs(store)[form.jobId]);
  // Kept from the first render, so the default times below don't move to another day while the
  // editor is open. They are 8:00 and 17:00 on this day, shown while the form has no time.
  const [today] = useState(() => dayjs().startOf('day'));
  const { startDate, endDate, weekDays, deletedDates } = form;
  // Depends on the four fields that decide the days, so editing an address or the people doesn't
  // work out the whole series again.
  const markedDates = useMemo<MarkedDates>(() => {
    const days = getScheduleDates({ startDate, endDate, weekDays, deletedDates });
    return Object.fromEntries(days.map((day) => [day, MARK]));
  }, [startDate, endDate, weekDays, deletedDates]);

  const change = (fields: Partial<ScheduleForm>) => send({ type: 'change', fields });
  // Closing names its own dialog, so a late close from one that has already given way to another
  // can be told apart from a close of the one on show.
  const modal = (dialog: EditorDialog) => ({
    visible: state.dialog === dialog,
    onRequestClose: () => send({ type: 'close', dialog }),
  });
  // The date pickers call their closing prop onClose, and they mark the days of the series as
  // well.
  const calendar = (dialog: EditorDialog) => {
    const { visible, onRequestClose } = modal(dialog);
    return { visible, onClose: onRequestClose, markedDates };
  };
  // Tells whether a picked day may be taken. Only the edit of a whole series has a limit; a single
  // day may move to any date.
  const confirmEditMasterDate = (day: string) => {
    if (edit?.mode !== EditModes.master) return true;
    // Days are compared as text, which works because year, month and day stand in that order: with
    // an end of 2024-03-12, 2024-03-13 is too late. Where standsForAnyWeek holds, the end that the
    // series was opened with is the limit instead of the one in the form.
    const isTooLate = day > (standsForAnyWeek(state) ? edit.opened.endDate : endDate);
    if (isTooLate) alert(t('common:invalid_date'), t('scheduling:invalid_master_edit_date'));
    return !isTooLate;
  };

  return (
    <>
      <TimeSelectModal
        anyDay
        {...modal('START_TIME')}
        title={t('timeSheet:start_time')}
        date={form.startTime || today.hour(8)}
        setTime={(time) => change({ startTime: toLongTimeText(time) })}
      />
      <TimeSelectModal
        anyDay
        {...modal('END_TIME')}
        title={t('timeSheet:end_time')}
        date={form.endTime || today.hour(17)}
        setTime={(time) => change({ endTime: toLongTimeText(time) })}
      />
      <JobPickerModal {...modal('JOB')} selectedJob={job} jobPicked={(picked) => send({ type: 'job', job: picked })} />
      <DateSelectModal
        {...calendar('START_DATE')}
        formatted
        dayPressUpdates
        date={startDate}
        setDate={(day: string) => send({ type: 'startDate', day })}
      />
      <DateSelectModal
        {...calendar('END_DATE')}
        formatted
        dayPressUpdates
        date={endDate}
        setDate={(day: string) => change({ endDate: day })}
      />
      <EmployeeSelect
        {...modal('EMPLOYEE')}
        showOwner
        initialIds={form.employeeIds}
        onSelect={(employeeIds) => change({ employeeIds })}
      />
      <EditMasterDateAlert
        {...modal('MASTER_DATE')}
        editDate={lastEditedDate}
        onConfirm={onConfirmMaster}
        selectEditDate={() => send({ type: 'open', dialog: 'EDIT_DATE' })}
      />
      <DateSelectModal
        {...calendar('EDIT_DATE')}
        formatted
        date={lastEditedDate}
        dateSelectConfirmation={confirmEditMasterDate}
        setDate={(day: string) => send({ type: 'editedDay', day })}
      />
    </>
  );
}

/**
 * One object serves all marked days, so it must not be changed for a single one.
 */
const MARK = { selected: true, selectedColor: colors.highlight };
