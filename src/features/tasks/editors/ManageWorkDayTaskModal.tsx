import type { Ref } from 'react';
import type { WorkDayTask } from '@/domain/records/task';
import type { Lookup } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { addWorkDayTask } from '../operations/tasks';
import { type EditorHandle, EditorSheet } from './EditorSheet';
import { ManageWorkDayTask } from './ManageWorkDayTask';
import { formatRates, openTaskForm } from './taskForm';

interface ManageWorkDayTaskModalProps {
  t: Lookup;
  /** Called once the sheet has closed. */
  onDismiss?: () => void;
  ref?: Ref<EditorHandle<WorkDayTask>>;
}

/** Creates, changes and deletes a task. */
export function ManageWorkDayTaskModal({ t, onDismiss, ref }: ManageWorkDayTaskModalProps) {
  const { pin, currencyCode } = useAppSelector(getCompany);
  const save = async (task: WorkDayTask, opened: WorkDayTask | null) => {
    // What the form only filled in or wrote differently is no change.
    await addWorkDayTask(pin, task, opened && formatRates(openTaskForm(opened, []), currencyCode));
    trackAmplitude(AmplitudeEvents.add_work_day_task, {
      labor_rate: task.modifiesBaseWage,
      billable_hours: task.billable,
    });
  };
  return (
    <EditorSheet ref={ref} t={t} title={t('common:work_day_task')} onSave={save} onDismiss={onDismiss}>
      {(task, form, close) => <ManageWorkDayTask ref={form} t={t} workDayTask={task} onDelete={close} />}
    </EditorSheet>
  );
}
