import { useCallback } from 'react';
import { type ListRenderItemInfo, StyleSheet } from 'react-native';
import { EmptyText } from '@/components/feedback/emptyStates';
import { Spinner } from '@/components/feedback/Spinner';
import { SvgIds } from '@/components/icons/Icon';
import { AnimatedFlatList } from '@/components/scrolling/AnimatedFlatList';
import type { AnimatedFlatListProps } from '@/components/scrolling/animatedFlatListProps';
import { RowSurface } from '@/components/surfaces/RowSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, HORIZONTAL_PADDING, spacing } from '@/components/theme';
import type { TaskGroup } from '@/domain/records/task';
import type { Lookup } from '@/i18n';

interface TaskGroupsListProps extends Omit<AnimatedFlatListProps<TaskGroup>, 'data' | 'renderItem'> {
  taskGroups: readonly TaskGroup[];
  loaded: boolean;
  t: Lookup;
  onPress: (group: TaskGroup) => void;
}

export function TaskGroupsList({ taskGroups, loaded, t, onPress, ...list }: TaskGroupsListProps) {
  const renderItem = useCallback(
    ({ item }: ListRenderItemInfo<TaskGroup>) => (
      <RowSurface onPress={() => onPress(item)} style={[AppTheme.borderLightBottom, styles.row]}>
        <Text style={AppTheme.subtitleMedium}>{item.title}</Text>
        <Text style={AppTheme.textMeta}>{describeContents(item, t)}</Text>
      </RowSurface>
    ),
    [onPress, t],
  );
  const empty = loaded ? (
    <EmptyText svgId={SvgIds.task} title={t('work_day_tasks:empty_task_group_list')} />
  ) : (
    <Spinner size="large" style={styles.spinner} />
  );
  return <AnimatedFlatList ListEmptyComponent={empty} {...list} data={taskGroups} renderItem={renderItem} />;
}

/** "3 Tasks • 1 Instruction" */
function describeContents(group: Partial<TaskGroup>, t: Lookup): string {
  const [tasks, instructions] = [group.tasks?.length, group.instructions?.length];
  return [
    tasks && `${tasks} ${t(tasks === 1 ? 'common:task' : 'common:tasks')}`,
    instructions && `${instructions} ${t(instructions === 1 ? 'common:instruction' : 'common:instructions')}`,
  ]
    .filter(Boolean)
    .join(' • ');
}

const styles = StyleSheet.create({
  row: {
    minHeight: 72,
    justifyContent: 'center',
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingVertical: spacing('md'),
  },
  spinner: { alignSelf: 'center', marginVertical: spacing('xxl') },
});
