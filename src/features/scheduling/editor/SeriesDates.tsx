/*
 * Lays out the dates of a schedule: start, repeat switch, end and week days. It keeps no form
 * data; each press sends an event, and the new form comes back as a prop. One animated value
 * follows whether the schedule repeats, and the room above the dates and their fading both derive
 * from it.
 */
import { StyleSheet, View } from 'react-native';
import { useAnimatedStyle, useDerivedValue, withSpring } from 'react-native-reanimated';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { DayPicker } from '@/features/calendar/views';
import { t } from '@/i18n';
import { Tips } from '@/store/tips';
import { ScheduleDateSection } from '../sections/ScheduleDateSection';
import { ValueSurface } from '../sections/ValueSurface';
import type { EditorEvent, ScheduleForm } from './editorState';
import { ScheduleTip } from './ScheduleTip';

/** The days of a new schedule or of a series: its start, its week days, and until when it repeats. */
export function SeriesDates({ form, send }: { form: ScheduleForm; send: (event: EditorEvent) => void }) {
  const { startDate, endDate, weekDays, repeating } = form;
  // Runs from 0 to 1 as repeating is switched on, and back. Clamping stops the spring at its
  // target, so the padding never exceeds its full height and the opacity stays within range.
  const shown = useDerivedValue(() => withSpring(repeating ? 1 : 0, { overshootClamping: true }));
  // Makes room for the repeat line, which lies over the top edge: halfway through, 0.5 times 38
  // gives 19 points of padding.
  const lowered = useAnimatedStyle(() => ({ paddingTop: shown.get() * REPEAT_HEIGHT }));
  // Fades the text of the start, but the whole section of the end, which exists only while the
  // schedule repeats.
  const faded = useAnimatedStyle(() => ({ opacity: shown.get() }));
  const repeat = t('timeSheet:repeat');

  // Only the text starts repeating and only the cross stops it, so a press on the text can't end a
  // series by accident. The week is shown at the start only for several week days without
  // repeating; a repeating schedule has its end beside it instead.
  return (
    <>
      <View style={styles.dates}>
        <ScheduleDateSection
          date={startDate}
          weekDays={weekDays}
          showWeek={weekDays.length > 1 && !repeating}
          subtitle={repeating ? t('timeSheet:start_date') : undefined}
          onPress={() => send({ type: 'open', dialog: 'START_DATE' })}
          containerStyle={lowered}
          textStyle={faded}
        />
        <ScheduleTip tip={Tips.SCHEDULE_REPEAT} style={styles.repeat}>
          <View style={styles.repeatLine}>
            {repeating && (
              <Icon
                withHitSlop
                svgId={SvgIds.close}
                size={18}
                tint={colors.highlight}
                accessibilityLabel={t('scheduling:stop_repeating')}
                onPress={() => send({ type: 'repeat', repeating: false })}
              />
            )}
            <ValueSurface onPress={repeating ? undefined : () => send({ type: 'repeat', repeating: true })}>
              <Text style={styles.repeatText}>{repeating ? `${repeat} ${t('timeSheet:until')}` : repeat}</Text>
            </ValueSurface>
          </View>
        </ScheduleTip>
        {repeating && (
          <ScheduleDateSection
            date={endDate}
            subtitle={t('timeSheet:end_date')}
            onPress={() => send({ type: 'open', dialog: 'END_DATE' })}
            containerStyle={[lowered, faded]}
            textStyle={AppTheme.flexEnd}
          />
        )}
      </View>
      <ScheduleTip tip={Tips.SCHEDULE_WEEKDAYS}>
        <DayPicker
          selectedDays={weekDays}
          startOfWeek={startDate}
          hideDates={repeating}
          onDaySelected={(weekDay) => send({ type: 'weekDay', weekDay })}
        />
      </ScheduleTip>
    </>
  );
}

/**
 * The full padding above the dates while the schedule repeats. It has to leave room for the repeat
 * line, which is positioned absolutely and takes up no space itself.
 */
const REPEAT_HEIGHT = 38;

const styles = StyleSheet.create({
  dates: { flexDirection: 'row', justifyContent: 'space-between' },
  repeat: { position: 'absolute', top: 0, end: 0, zIndex: 1 },
  repeatLine: { ...AppTheme.row, gap: spacing('sm') },
  repeatText: { ...AppTheme.titleLarge, paddingVertical: spacing('xs'), color: colors.highlight },
});
