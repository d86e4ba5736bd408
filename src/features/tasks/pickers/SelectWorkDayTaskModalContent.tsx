import { useRef } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { PickerCard } from '@/components/pickers/PickerCard';
import { withHalfBottomSheetModal } from '@/components/sheets/withHalfBottomSheetModal';
import { AppTheme } from '@/components/theme';
import type { WorkDayTask } from '@/domain/records/task';
import type { Lookup } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { isAdmin } from '@/store/selectors';
import type { EditorHandle } from '../editors/useEditorRef';
import { ManageWorkDayTaskModal } from '../editors/ManageWorkDayTaskModal';
import { useFilteredTasks } from '../lists/useFilteredTasks';
import { WorkDayTasksList } from '../lists/WorkDayTasksList';

interface SelectWorkDayTaskProps {
  t: Lookup;
  onWorkDayTaskPress: (task: WorkDayTask) => void;
  onRequestClose?: () => void;
  /** Limits the choice, unless empty. */
  taskIds?: readonly string[] | null;
  /** The ids to tick. */
  selectedTasks?: readonly string[];
  showHeader?: boolean;
  disableAddTask?: boolean;
  contentStyle?: StyleProp<ViewStyle>;
}

/** The task picker. A press leaves it open: its owner closes it, or lets more tasks be ticked. */
export const SelectWorkDayTaskModalContent = withHalfBottomSheetModal(SelectWorkDayTask);

function SelectWorkDayTask(props: SelectWorkDayTaskProps) {
  const { t, showHeader = true, disableAddTask = false, contentStyle = AppTheme.section } = props;
  const tasks = useFilteredTasks(props.taskIds);
  const loaded = useAppSelector((state) => state.workDayTasks.loaded);
  const mayAdd = useAppSelector(isAdmin) && !disableAddTask;
  const editor = useRef<EditorHandle<WorkDayTask>>(null);
  return (
    <PickerCard
      title={showHeader ? t('common:work_day_task') : undefined}
      onRequestClose={props.onRequestClose}
      addTitle={t('common:add_new_task')}
      onAdd={mayAdd ? () => editor.current?.open() : undefined}
    >
      <WorkDayTasksList
        t={t}
        workDayTasks={tasks}
        loaded={loaded}
        selectedTasks={props.selectedTasks}
        onWorkDayTaskPress={props.onWorkDayTaskPress}
        contentContainerStyle={contentStyle}
      />
      <ManageWorkDayTaskModal ref={editor} t={t} />
    </PickerCard>
  );
}
