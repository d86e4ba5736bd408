import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import type { WorkDayTask } from '@/domain/records/task';
import { taskFrame } from './taskFrame';

interface WorkDayTaskListItemProps {
  workDayTask: WorkDayTask;
  onPress?: (task: WorkDayTask) => void;
  /** Given, the card is a check box; else a button. */
  isSelected?: boolean;
}

export const WorkDayTaskListItem = memo(function WorkDayTaskListItem(props: WorkDayTaskListItemProps) {
  const { workDayTask, onPress, isSelected } = props;
  const { title, description, color } = workDayTask;
  return (
    <ChoiceSurface
      role={isSelected === undefined ? 'button' : 'checkbox'}
      aria-checked={isSelected}
      onPress={() => onPress?.(workDayTask)}
      pressedStyle={taskFrame(color, 0.2)}
      style={[AppTheme.row, styles.card, taskFrame(color)]}
    >
      <View style={AppTheme.flex}>
        <Text style={AppTheme.subtitleMedium}>{title}</Text>
        {!!description && <Text style={AppTheme.textSmallMeta}>{description}</Text>}
      </View>
      {isSelected && <Icon svgId={SvgIds.checkLine} size={iconSize('md')} tint={color || colors.highlight} />}
    </ChoiceSurface>
  );
});

const styles = StyleSheet.create({ card: { minHeight: 52, gap: spacing('sm'), padding: spacing('md') } });
