import { type Ref, useState } from 'react';
import { useAlert } from '@/components/dialogs/alert';
import { DeleteButton } from '@/components/dialogs/dialogButtons';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { withFreshStart } from '@/components/dialogs/withFreshStart';
import { FormSheet, type FormSheetFrame } from '@/components/sheets/FormSheet';
import { avatarColors } from '@/components/theme';
import type { WorkDayTask } from '@/domain/records/task';
import type { Lookup } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { addWorkDayTask, deleteWorkDayTask } from '../operations/tasks';
import { formStyles } from './formStyles';
import { ManageWorkDayTask } from './ManageWorkDayTask';
import { findMissingFields, formatRates, openTaskForm } from './taskForm';
import { type EditorHandle, useEditorRef } from './useEditorRef';

interface ManageWorkDayTaskModalProps {
  t: Lookup;
  /** Called once the sheet has closed. */
  onDismiss?: () => void;
  ref?: Ref<EditorHandle<WorkDayTask>>;
}

/** Creates, changes and deletes a task. */
export function ManageWorkDayTaskModal({ ref, ...editor }: ManageWorkDayTaskModalProps) {
  const { item, sheet } = useEditorRef(ref);
  return <TaskSheet {...editor} {...sheet} opened={item} />;
}

interface TaskSheetProps extends FormSheetFrame {
  t: Lookup;
  /** Missing for a new task. */
  opened?: WorkDayTask;
  onDismiss?: () => void;
}

const TaskSheet = withFreshStart(function TaskSheet({ t, opened, ...sheet }: TaskSheetProps) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const { pin, currencyCode } = useAppSelector(getCompany);
  const [form, setForm] = useState(() => formatRates(openTaskForm(opened, avatarColors), currencyCode));
  // What the form only filled in or wrote differently is no change.
  const [before] = useState(() => (opened ? formatRates(openTaskForm(opened, []), currencyCode) : null));
  const [isChecked, setChecked] = useState(false);
  const { busy, running, write } = useFormWrite<'save' | 'delete'>(sheet);

  const save = async () => {
    setChecked(true);
    // On phones a field keeps the focus while Save is pressed.
    const task = formatRates(form, currencyCode);
    if (Object.values(findMissingFields(task)).includes(true)) {
      return alert(t('errors:missing_fields_title'), t('errors:missing_fields_message'));
    }
    if (!(await write(() => addWorkDayTask(pin, task, before), { button: 'save' }))) return;
    trackAmplitude(AmplitudeEvents.add_work_day_task, {
      labor_rate: task.modifiesBaseWage,
      billable_hours: task.billable,
    });
  };
  const remove = () => write(() => dispatch(deleteWorkDayTask(form.id)), { button: 'delete' });
  const askToRemove = () => {
    if (busy) return;
    alert(t('translation:delete_note_title'), t('translation:delete_note_message'), [
      { text: t('common:no') },
      { text: t('common:yes'), style: 'destructive', onPress: remove },
    ]);
  };

  return (
    <FormSheet {...sheet} title={t('common:work_day_task')} saving={running === 'save'} onSave={save}>
      <ManageWorkDayTask
        t={t}
        task={form}
        isNew={!opened}
        onChange={setForm}
        missing={isChecked ? findMissingFields(form) : undefined}
      />
      {opened && <DeleteButton t={t} loading={running === 'delete'} onPress={askToRemove} style={formStyles.end} />}
    </FormSheet>
  );
});
