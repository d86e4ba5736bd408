import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { getWorkDayTasksCache } from '@/store/selectors';
import { taskFrame } from './taskFrame';

interface TasksRowProps {
  /** Their ids. */
  tasks: readonly string[];
  onRemove?: (taskId: string) => void;
  style?: StyleProp<ViewStyle>;
}

/** A chip for each task. */
export function TasksRow({ tasks, onRemove, style }: TasksRowProps) {
  const cache = useAppSelector(getWorkDayTasksCache);
  const loaded = useAppSelector((state) => state.workDayTasks.loaded);
  return (
    <View style={[styles.row, style]}>
      {tasks.map((id) => {
        const color = cache.get(id)?.color || colors.highlight;
        const title = cache.get(id)?.title ?? (loaded ? 'Missing task' : '…');
        return (
          <TaskItemContainer key={id} color={color}>
            <Text numberOfLines={1} style={styles.title}>
              {title}
            </Text>
            {onRemove && (
              <Icon
                svgId={SvgIds.close}
                size={iconSize('xs')}
                tint={color}
                withHitSlop
                accessibilityLabel={`${t('common:remove')}: ${title}`}
                onPress={() => onRemove(id)}
              />
            )}
          </TaskItemContainer>
        );
      })}
    </View>
  );
}

interface TaskItemContainerProps {
  color?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

export const TaskItemContainer = ({ color, style, children }: TaskItemContainerProps) => (
  <View style={[AppTheme.row, styles.chip, taskFrame(color), style]}>{children}</View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing('sm') },
  chip: { maxWidth: '100%', minHeight: 34, gap: spacing('sm'), paddingHorizontal: spacing('md') },
  title: { flexShrink: 1 },
});
