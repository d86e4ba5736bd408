import { StyleSheet, View } from 'react-native';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { Text } from '@/components/text/Text';
import { TimerText } from '@/components/text/TimerText';
import { AppTheme, BORDER_RADIUS, colors, spacing } from '@/components/theme';
import { formatTime } from '@/domain/dates/localizedDates';
import { smallUnit } from '../activeTask/TaskTime';
import { FRAME_WIDTH } from '../lists/taskFrame';
import type { Preset } from './presets';

interface PresetOptionProps {
  preset: Preset;
  selected: boolean;
  onPress: (preset: Preset) => void;
}

export const PresetOption = ({ preset, selected, onPress }: PresetOptionProps) => (
  <ChoiceSurface
    role="radio"
    aria-checked={selected}
    onPress={() => onPress(preset)}
    pressedStyle={styles.pressed}
    style={[styles.card, selected && styles.selected]}
  >
    <View style={AppTheme.rowBetween}>
      <Text style={AppTheme.subtitle}>{preset.title}</Text>
      <TimerText duration={preset.duration} unitStyle={smallUnit} />
    </View>
    {preset.times.length > 0 && (
      <Text style={AppTheme.textSmallMeta}>
        {preset.times.map(({ start, end }) => `${formatTime(start)}-${formatTime(end)}`).join(', ')}
      </Text>
    )}
  </ChoiceSurface>
);

const styles = StyleSheet.create({
  card: {
    minHeight: 44,
    justifyContent: 'center',
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('sm') - 1,
    borderWidth: FRAME_WIDTH,
    borderColor: colors.borderLight,
    borderRadius: BORDER_RADIUS,
  },
  selected: { borderColor: colors.highlight },
  pressed: { backgroundColor: colors.highlightFaded },
});
