import { type Ref, useState } from 'react';
import { StyleSheet } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useAlert } from '@/components/dialogs/alert';
import { DeleteButton } from '@/components/dialogs/dialogButtons';
import { useOpened } from '@/components/dialogs/useOpened';
import { useFormWrite } from '@/components/dialogs/useWrite';
import { type DialogFrame, withFreshStart } from '@/components/dialogs/withFreshStart';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { FormSection, FormSheet } from '@/components/sheets/FormSheet';
import { confirmDeleteItem } from '@/domain/platform/alerts';
import type { TaskGroup } from '@/domain/records/task';
import { toggleId } from '@/domain/utils/collections';
import { InstructionsManager, useFormAfterUploads } from '@/features/instructions/views';
import type { Lookup } from '@/i18n';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getCompany } from '@/store/selectors';
import { TasksRow } from '../lists/TasksRow';
import { addTaskGroup, deleteTaskGroup } from '../operations/tasks';
import { SelectWorkDayTaskModalContent } from '../pickers/SelectWorkDayTaskModalContent';
import { formStyles } from './formStyles';
import { formToTaskGroup, lacksTitle, openTaskGroupForm } from './taskGroupForm';
import { type EditorHandle, useEditorRef } from './useEditorRef';

/** Creates, changes and deletes a task group. */
export function ManageTaskGroupModal({ t, ref }: { t: Lookup; ref?: Ref<EditorHandle<TaskGroup>> }) {
  const { item, sheet } = useEditorRef(ref);
  return <ManageTaskGroup {...sheet} t={t} taskGroup={item} />;
}

interface ManageTaskGroupProps extends DialogFrame {
  t: Lookup;
  /** Missing for a new group. */
  taskGroup?: TaskGroup;
}

const ManageTaskGroup = withFreshStart(({ t, taskGroup, ...sheet }: ManageTaskGroupProps) => {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const { pin } = useAppSelector(getCompany);
  const opened = useOpened(taskGroup ?? null);
  const [form, setForm] = useState(() => openTaskGroupForm(taskGroup));
  const [isChecked, setChecked] = useState(false);
  const [isPicking, togglePicker] = useModalState();
  const { busy, running, write } = useFormWrite<'save' | 'delete'>(sheet);
  const hasTasks = form.tasks.length > 0;

  const change = (fields: Partial<TaskGroup>) => setForm((current) => ({ ...current, ...fields }));
  const toggleTask = (taskId: string) => change({ tasks: toggleId(form.tasks, taskId) });
  const save = async () => {
    setChecked(true);
    if (lacksTitle(form)) return alert(t('errors:missing_fields_title'), t('errors:missing_fields_message'));
    const group = formToTaskGroup(form);
    if (await write(() => addTaskGroup(pin, group, opened), { button: 'save' })) {
      trackAmplitude(AmplitudeEvents.add_task_group);
    }
  };
  const remove = async () => {
    if (busy || !(await confirmDeleteItem(alert, t))) return;
    await write(() => dispatch(deleteTaskGroup(form.id)), { button: 'delete' });
  };
  const { onUpload, waiting, requestSave, onLeave } = useFormAfterUploads(save, sheet);

  return (
    <FormSheet
      {...sheet}
      onLeave={onLeave}
      title={t('common:task_group')}
      saving={running === 'save' || waiting}
      onSave={requestSave}
    >
      <ModalTextInput
        placeholder={t('common:task_group_name')}
        value={form.title}
        onChangeText={(title) => change({ title })}
        error={isChecked && lacksTitle(form)}
      />
      <FormSection title={t('common:tasks')} help={t('work_day_tasks:task_group_tasks_section_desc')}>
        {hasTasks && <TasksRow tasks={form.tasks} onRemove={toggleTask} />}
        <ButtonSmall
          lightStyle
          svgId={hasTasks ? SvgIds.edit : SvgIds.plus}
          label={t(hasTasks ? 'common:edit_tasks' : 'common:add_tasks')}
          onPress={togglePicker(true)}
          style={styles.button}
        />
      </FormSection>
      <FormSection title={t('common:instructions')} help={t('work_day_tasks:task_group_instructions_section_desc')}>
        <InstructionsManager
          instructions={form.instructions}
          onInstructionsChange={(instructions) => change({ instructions })}
          onUpload={onUpload}
        />
      </FormSection>
      {opened && <DeleteButton t={t} loading={running === 'delete'} onPress={remove} style={formStyles.end} />}
      <SelectWorkDayTaskModalContent
        t={t}
        visible={isPicking}
        onRequestClose={togglePicker(false)}
        selectedTasks={form.tasks}
        onWorkDayTaskPress={({ id }) => toggleTask(id)}
      />
    </FormSheet>
  );
});

const styles = StyleSheet.create({ button: { alignSelf: 'flex-start' } });
