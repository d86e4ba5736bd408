import { useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { type FailureText, useFormWrite } from '@/components/dialogs/useWrite';
import type { DialogFrame } from '@/components/dialogs/withFreshStart';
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
import { extractError } from '@/domain/utils/errors';
import { generateUid } from '@/domain/utils/ids';
import { t } from '@/i18n';
import { type AmplitudeEvent, AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import type { AppThunk } from '@/store/dispatch';
import { useAppDispatch } from '@/store/hooks';
import {
  addSchedule,
  deleteMasterScheduleSingleDate,
  deleteSchedule,
  editMasterSchedule,
  editMasterScheduleSingleDate,
} from '../operations/schedules';
import type { EditorEvent, EditorState } from './editorState';
import { buildSchedule, checkEditedDay, checkSchedule, isUnchanged, type Refusal } from './scheduleRecord';

type Button = 'publish' | 'delete';

/** What the editor's buttons do: check, ask and write. */
export function useScheduleSave(state: EditorState, send: (event: EditorEvent) => void, dialog: DialogFrame) {
  const { edit, currentDate, lastEditedDate } = state;
  const alert = useAlert();
  const dispatch = useAppDispatch();
  const { busy, running, write } = useFormWrite<Button>(dialog);
  // One for all tries, so that a lost answer makes no second schedule.
  const [newId] = useState(generateUid);

  const refuse = ([title, message]: Refusal) => delayedAlert(alert, t(title), t(message));
  const run = (operation: AppThunk<Promise<void>>, button: Button = 'publish') =>
    write(() => dispatch(operation), { button, failure: failureText });

  const add = async () => {
    const schedule = buildSchedule(state, newId);
    if (schedule.startDate < toDay() && !(await confirmOldSchedule(alert, t))) return;
    if (await run(addSchedule(schedule))) track(AmplitudeEvents.add_schedule, schedule);
  };

  const publish = async () => {
    if (busy) return;
    const refusal = checkSchedule(state);
    if (refusal) return refuse(refusal);
    if (!edit) return add();
    if (isUnchanged(state)) return dialog.onRequestClose();
    const { opened, mode } = edit;
    const edited = buildSchedule(state, opened.id);
    if (!scheduleHasMaster(opened)) return void run(addSchedule(edited, opened));
    if (mode === EditModes.master) send({ type: 'open', dialog: 'MASTER_DATE' });
    else if (await isYes(confirmChangeMasterDate(alert, t))) {
      void run(editMasterScheduleSingleDate({ ...edited, id: newId }, opened, currentDate));
    } else return;
    track(AmplitudeEvents.edit_schedule, edited);
  };

  const completeEditMaster = () => {
    const refusal = checkEditedDay(state);
    if (refusal) return refuse(refusal);
    if (edit) void run(editMasterSchedule(edit.opened, buildSchedule(state, edit.opened.id), lastEditedDate, newId));
  };

  const remove = async () => {
    if (!edit || busy) return;
    const { opened, mode } = edit;
    const isMaster = scheduleHasMaster(opened);
    if (isMaster && mode === EditModes.single) {
      if (!(await isYes(confirmDeleteMasterSingleDate(alert, t, currentDate)))) return;
      await run(deleteMasterScheduleSingleDate(opened, currentDate), 'delete');
    } else if (await isYes(isMaster ? confirmDeleteMaster(alert, t, opened) : confirmDelete(alert, t))) {
      await run(deleteSchedule(opened), 'delete');
    }
  };

  return { running, publish, completeEditMaster, remove };
}

function failureText(error: unknown): FailureText {
  switch (extractError(error)) {
    case 'schedule-changed':
      return { title: t('common:schedule'), message: t('scheduling:changed_meanwhile') };
    case 'schedule-not-found':
      return { title: t('common:schedule'), message: t('scheduling:deleted_meanwhile') };
    default:
      return { toast: t('common:network_error_toast') };
  }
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
