/*
 * Offers the ways to edit a stored schedule: the shown day, and the whole series if there is one.
 * A choice only calls back; the caller starts the edit.
 */
import { StyleSheet, View } from 'react-native';
import { SvgIds } from '@/components/icons/Icon';
import { OPTION_ICON_SIZE } from '@/components/pickers/OptionItem';
import type { OptionsModalOption } from '@/components/pickers/options';
import { OptionsModal } from '@/components/pickers/OptionsModal';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { localizedMoment } from '@/domain/dates/localizedDates';
import type { Schedule } from '@/domain/records/schedule';
import { scheduleHasMaster } from '@/domain/schedules/scheduleDates';

interface ScheduleOptionsProps {
  schedule: Schedule;
  date: string;
  visible: boolean;
  onRequestClose: () => void;
  onEditSingle: () => void;
  onEditMaster: () => void;
}

/** Asks whether one day of a series is to be edited, or the series. */
export function ScheduleOptions({ schedule, date, onEditSingle, onEditMaster, ...modal }: ScheduleOptionsProps) {
  // Shows the day of the month in place of an icon, so the 4th appears as 04. The text doesn't
  // grow with the font setting of the device because the badge has a fixed size, and screen
  // readers skip it.
  const badge = () => (
    <View aria-hidden style={styles.badge}>
      <Text allowFontScaling={false} style={AppTheme.titleSmallWhite}>
        {localizedMoment(date).format('DD')}
      </Text>
    </View>
  );
  const options: OptionsModalOption[] = [
    { value: 'editDate', text: "Edit today's schedule", renderIcon: badge, onPress: onEditSingle },
  ];
  // A schedule without a master has nothing more to edit than its day.
  if (scheduleHasMaster(schedule)) {
    options.push({ value: 'editMaster', text: 'Edit master schedule', icon: SvgIds.calendar, onPress: onEditMaster });
  }
  return <OptionsModal {...modal} options={options} />;
}

const styles = StyleSheet.create({
  badge: {
    ...AppTheme.avatar,
    width: OPTION_ICON_SIZE,
    height: OPTION_ICON_SIZE,
    marginEnd: spacing('md'),
    backgroundColor: colors.highlight,
  },
});
