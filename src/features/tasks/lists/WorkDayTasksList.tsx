import { useCallback } from 'react';
import { type ListRenderItemInfo, StyleSheet, View } from 'react-native';
import { AppButton } from '@/components/buttons/AppButton';
import { EmptyText } from '@/components/feedback/emptyStates';
import { SvgIds } from '@/components/icons/Icon';
import { AnimatedFlatList } from '@/components/scrolling/AnimatedFlatList';
import type { AnimatedFlatListProps } from '@/components/scrolling/animatedFlatListProps';
import { spacing } from '@/components/theme';
import type { WorkDayTask } from '@/domain/records/task';
import type { Lookup } from '@/i18n';
import { WorkDayTaskListItem } from './WorkDayTaskListItem';

interface WorkDayTasksListProps extends Omit<AnimatedFlatListProps<WorkDayTask>, 'data' | 'renderItem'> {
  workDayTasks: readonly WorkDayTask[];
  /** While false, an empty list stays blank. */
  loaded?: boolean;
  t: Lookup;
  onWorkDayTaskPress: (task: WorkDayTask) => void;
  /** The ids to tick. */
  selectedTasks?: readonly string[];
  /** Offered while the list is empty. */
  onAddNewTask?: () => void;
}

export function WorkDayTasksList(props: WorkDayTasksListProps) {
  const { workDayTasks, loaded, t, onWorkDayTaskPress, selectedTasks, onAddNewTask, ...list } = props;
  const renderItem = useCallback(
    ({ item }: ListRenderItemInfo<WorkDayTask>) => (
      <WorkDayTaskListItem
        workDayTask={item}
        onPress={onWorkDayTaskPress}
        isSelected={selectedTasks?.includes(item.id)}
      />
    ),
    [onWorkDayTaskPress, selectedTasks],
  );
  const empty = list.ListEmptyComponent ?? (
    <View>
      <EmptyText svgId={SvgIds.task} title={t('work_day_tasks:empty_list')} />
      {onAddNewTask && <AppButton title={t('common:create_a_task')} onPress={onAddNewTask} />}
    </View>
  );
  return (
    <AnimatedFlatList
      initialNumToRender={16}
      {...list}
      data={workDayTasks}
      renderItem={renderItem}
      ItemSeparatorComponent={Gap}
      ListEmptyComponent={loaded === false ? null : empty}
      contentContainerStyle={[styles.content, list.contentContainerStyle]}
    />
  );
}

const Gap = () => <View style={styles.gap} />;

const styles = StyleSheet.create({ content: { flexGrow: 1 }, gap: { height: spacing('sm') } });
