import { useRef } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { PickerCard } from '@/components/pickers/PickerCard';
import { withHalfBottomSheetModal } from '@/components/sheets/withHalfBottomSheetModal';
import type { TaskGroup } from '@/domain/records/task';
import type { Lookup } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { isAdmin, selectTaskGroups } from '@/store/selectors';
import type { EditorHandle } from '../editors/useEditorRef';
import { ManageTaskGroupModal } from '../editors/ManageTaskGroupModal';
import { TaskGroupsList } from '../lists/TaskGroupsList';

interface SelectTaskGroupProps {
  t: Lookup;
  onSelect: (group: TaskGroup) => void;
  onRequestClose?: () => void;
  showHeader?: boolean;
  disableAddTask?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
}

/** The group picker. Its owner closes it. */
export const SelectTaskGroupModalContent = withHalfBottomSheetModal(SelectTaskGroup);

function SelectTaskGroup(props: SelectTaskGroupProps) {
  const { t, onSelect, onRequestClose, showHeader = true, disableAddTask = false, contentStyle } = props;
  const groups = useAppSelector(selectTaskGroups);
  const loaded = useAppSelector((state) => state.taskGroups.loaded);
  const mayAdd = useAppSelector(isAdmin) && !disableAddTask;
  const editor = useRef<EditorHandle<TaskGroup>>(null);
  return (
    <PickerCard
      title={showHeader ? t('common:task_group') : undefined}
      onRequestClose={onRequestClose}
      addTitle={t('common:add_new_task_group')}
      onAdd={mayAdd ? () => editor.current?.open() : undefined}
    >
      <TaskGroupsList
        t={t}
        taskGroups={groups}
        loaded={loaded}
        onPress={onSelect}
        contentContainerStyle={contentStyle}
      />
      <ManageTaskGroupModal ref={editor} t={t} />
    </PickerCard>
  );
}
