import { useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { useToast } from '@/components/feedback/toast';
import { EditModes } from '@/domain/constants';
import { toDay } from '@/domain/dates/dates';
import { delayedAlert } from '@/domain/platform/alerts';
import type { Schedule } from '@/domain/records/schedule';
import {
  confirmChangeMasterDate,
  confirmDelete,
  confirmDeleteMaster,
  confirmDeleteMasterSingleDate,
  confirmOldSchedule,
} from '@/domain/schedules/confirmations';
import { scheduleHasMaster } from '@/domain/schedules/scheduleDates';
import { generateUid } from '@/domain/utils/ids';
import { t } from '@/i18n';
import { type AmplitudeEvent, AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppDispatch } from '@/store/hooks';
import {
  addSchedule,
  deleteMasterScheduleSingleDate,
  deleteSchedule,
  editMasterSchedule,
  editMasterScheduleSingleDate,
  type ScheduleSave,
} from '../operations/schedules';
import type { EditorEvent, EditorState } from './editorState';
import { buildSchedule, checkEditedDay, checkSchedule, isUnchanged, type Refusal } from './scheduleRecord';

/** What the editor's buttons do: check, ask, write, and close it when all went well. */
export function useScheduleSave(state: EditorState, send: (event: EditorEvent) => void, close: () => void) {
  const { edit, currentDate, lastEditedDate } = state;
  const alert = useAlert();
  const toast = useToast();
  const dispatch = useAppDispatch();
  // One for all tries, so that a lost answer makes no second schedule.
  const [newId] = useState(generateUid);

  const refuse = ([title, message]: Refusal) => delayedAlert(alert, t(title), t(message));
  const write = async (operation: ScheduleSave) => {
    const error = await dispatch(operation);
    if (!error) close();
    else if (error === 'schedule-changed') refuse(['common:schedule', 'scheduling:changed_meanwhile']);
    else if (error === 'schedule-not-found') refuse(['common:schedule', 'scheduling:deleted_meanwhile']);
    else toast.show(t('common:network_error_toast'));
    return !error;
  };

  const add = async () => {
    const schedule = buildSchedule(state, newId);
    if (schedule.startDate < toDay() && !(await confirmOldSchedule(alert, t))) return;
    if (await write(addSchedule(schedule))) track(AmplitudeEvents.add_schedule, schedule);
  };

  const publish = async () => {
    const refusal = checkSchedule(state);
    if (refusal) return refuse(refusal);
    if (!edit) return add();
    if (isUnchanged(state)) return close();
    const { opened, mode } = edit;
    const edited = buildSchedule(state, opened.id);
    if (!scheduleHasMaster(opened)) return void write(addSchedule(edited, opened));
    if (mode === EditModes.master) send({ type: 'open', dialog: 'MASTER_DATE' });
    else if (await isYes(confirmChangeMasterDate(alert, t))) {
      void write(editMasterScheduleSingleDate({ ...edited, id: newId }, opened, currentDate));
    } else return;
    track(AmplitudeEvents.edit_schedule, edited);
  };

  const completeEditMaster = () => {
    const refusal = checkEditedDay(state);
    if (refusal) return refuse(refusal);
    if (edit) void write(editMasterSchedule(edit.opened, buildSchedule(state, edit.opened.id), lastEditedDate, newId));
  };

  const remove = async () => {
    if (!edit) return;
    const { opened, mode } = edit;
    const isMaster = scheduleHasMaster(opened);
    if (isMaster && mode === EditModes.single) {
      if (!(await isYes(confirmDeleteMasterSingleDate(alert, t, currentDate)))) return;
      await write(deleteMasterScheduleSingleDate(opened, currentDate));
    } else if (await isYes((isMaster ? confirmDeleteMaster : confirmDelete)(alert, t))) {
      await write(deleteSchedule(opened));
    }
  };

  return { publish, completeEditMaster, remove };
}

const isYes = (question: Promise<void>): Promise<boolean> =>
  question.then(
    () => true,
    () => false,
  );

function track(event: AmplitudeEvent, schedule: Schedule): void {
  void trackAmplitude(event, {
    id: schedule.id,
    repeat: schedule.repeating,
    job_added: Boolean(schedule.jobId),
    address_added: Boolean(schedule.address),
    tasks_added: schedule.instructions?.length ?? 0,
    show_job_tasks: Boolean(schedule.showJobNotes),
  });
}
