import type { Ref } from 'react';
import type { TaskGroup } from '@/domain/records/task';
import type { Lookup } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { addTaskGroup } from '../operations/tasks';
import { type EditorHandle, EditorSheet } from './EditorSheet';
import { ManageTaskGroup } from './ManageTaskGroup';

/** Creates, changes and deletes a task group. */
export function ManageTaskGroupModal({ t, ref }: { t: Lookup; ref?: Ref<EditorHandle<TaskGroup>> }) {
  const { pin } = useAppSelector(getCompany);
  const save = async (group: TaskGroup, opened: TaskGroup | null) => {
    await addTaskGroup(pin, group, opened);
    trackAmplitude(AmplitudeEvents.add_task_group);
  };
  return (
    <EditorSheet ref={ref} t={t} title={t('common:task_group')} onSave={save}>
      {(group, form, close, onUpload) => (
        <ManageTaskGroup ref={form} t={t} taskGroup={group} onDelete={close} onUpload={onUpload} />
      )}
    </EditorSheet>
  );
}
