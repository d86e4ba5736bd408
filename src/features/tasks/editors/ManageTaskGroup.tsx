import { type ReactNode, type Ref, useImperativeHandle, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ButtonSmall } from '@/components/buttons/ButtonSmall';
import { useAlert } from '@/components/dialogs/alert';
import { DeleteButton } from '@/components/dialogs/dialogButtons';
import { useWrite } from '@/components/dialogs/useWrite';
import { useModalState } from '@/components/hooks/hooks';
import { SvgIds } from '@/components/icons/Icon';
import { ModalTextInput } from '@/components/inputs/ModalTextInput';
import { Text } from '@/components/text/Text';
import { AppTheme, spacing } from '@/components/theme';
import { confirmDeleteItem } from '@/domain/platform/alerts';
import type { TaskGroup } from '@/domain/records/task';
import { toggleId } from '@/domain/utils/collections';
import { generateUid } from '@/domain/utils/ids';
import { instructionHasContent } from '@/features/instructions';
import { InstructionsManager, type OnUpload } from '@/features/instructions/views';
import type { Lookup } from '@/i18n';
import { useAppDispatch } from '@/store/hooks';
import { TasksRow } from '../lists/TasksRow';
import { deleteTaskGroup } from '../operations/tasks';
import { SelectWorkDayTaskModalContent } from '../pickers/SelectWorkDayTaskModalContent';
import type { FormHandle } from './EditorSheet';
import { formStyles } from './formStyles';

interface ManageTaskGroupProps {
  t: Lookup;
  /** Missing for a new group. */
  taskGroup?: TaskGroup;
  /** Called once it is deleted. */
  onDelete: () => void;
  onUpload?: OnUpload;
  containerStyle?: StyleProp<ViewStyle>;
  ref?: Ref<FormHandle<TaskGroup>>;
}

export function ManageTaskGroup({ t, taskGroup, onDelete, onUpload, containerStyle, ref }: ManageTaskGroupProps) {
  const dispatch = useAppDispatch();
  const alert = useAlert();
  const [group, setGroup] = useState<TaskGroup>(() => ({
    id: generateUid(),
    title: '',
    tasks: [],
    instructions: [],
    ...taskGroup,
  }));
  const [isChecked, setChecked] = useState(false);
  const [isPicking, togglePicker] = useModalState();
  const { busy: deleting, write } = useWrite();
  const lacksTitle = !group.title.trim();
  const hasTasks = group.tasks.length > 0;

  useImperativeHandle(ref, () => ({
    getValue() {
      setChecked(true);
      const value = { ...group, instructions: group.instructions.filter(instructionHasContent) };
      return { value, errors: { title: lacksTitle } };
    },
  }));

  const change = (fields: Partial<TaskGroup>) => setGroup((current) => ({ ...current, ...fields }));
  const toggleTask = (taskId: string) => change({ tasks: toggleId(group.tasks, taskId) });
  const remove = async () => {
    if (!(await confirmDeleteItem(alert, t))) return;
    if (await write(() => dispatch(deleteTaskGroup(group.id)))) onDelete();
  };

  return (
    <View style={[formStyles.form, containerStyle]}>
      <ModalTextInput
        placeholder={t('common:task_group_name')}
        value={group.title}
        onChangeText={(title) => change({ title })}
        error={isChecked && lacksTitle}
      />
      <Section title={t('common:tasks')} help={t('work_day_tasks:task_group_tasks_section_desc')}>
        {hasTasks && <TasksRow tasks={group.tasks} onRemove={toggleTask} />}
        <ButtonSmall
          lightStyle
          svgId={hasTasks ? SvgIds.edit : SvgIds.plus}
          label={t(hasTasks ? 'common:edit_tasks' : 'common:add_tasks')}
          onPress={togglePicker(true)}
          style={styles.button}
        />
      </Section>
      <Section title={t('common:instructions')} help={t('work_day_tasks:task_group_instructions_section_desc')}>
        <InstructionsManager
          instructions={group.instructions}
          onInstructionsChange={(instructions) => change({ instructions })}
          onUpload={onUpload}
        />
      </Section>
      {taskGroup && <DeleteButton t={t} loading={deleting} onPress={remove} style={formStyles.end} />}
      <SelectWorkDayTaskModalContent
        t={t}
        visible={isPicking}
        onRequestClose={togglePicker(false)}
        selectedTasks={group.tasks}
        onWorkDayTaskPress={({ id }) => toggleTask(id)}
      />
    </View>
  );
}

const Section = ({ title, help, children }: { title: string; help: string; children: ReactNode }) => (
  <View style={styles.section}>
    <View style={styles.heading}>
      <Text role="heading" style={AppTheme.sectionTitle}>
        {title}
      </Text>
      <Text style={AppTheme.textSmallMeta}>{help}</Text>
    </View>
    {children}
  </View>
);

const styles = StyleSheet.create({
  section: { gap: spacing('md') },
  heading: { gap: spacing('xxs') },
  button: { alignSelf: 'flex-start' },
});
