import { StyleSheet, View } from 'react-native';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { Icon, type SvgId, SvgIds } from '@/components/icons/Icon';
import { ChoiceSurface } from '@/components/surfaces/ChoiceSurface';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { ExportFormats } from '@/domain/constants';
import { AppDateInput } from '@/features/calendar/views';
import { ScheduleDateSection } from '@/features/scheduling/views';
import { t } from '@/i18n';

interface DateInputProps {
  date: string;
  subtitle: string;
  setDate: (day: string) => void;
}

/** A large date whose calendar hands over every pressed day at once. */
export const DateInput = ({ date, subtitle, setDate }: DateInputProps) => (
  <AppDateInput
    formatted
    date={date}
    onChangeDate={setDate}
    modalProps={{ dayPressUpdates: true }}
    renderInput={({ onPress }) => <ScheduleDateSection {...{ date, subtitle, onPress }} />}
  />
);

/** Looks like the field of the chosen members above it. */
export const OpeningField = ({ svgId, text, onPress }: { svgId: SvgId; text: string; onPress: () => void }) => (
  <PressSurface onPress={onPress} pressedStyle={styles.pressed} style={styles.field}>
    <Icon svgId={svgId} size={iconSize('md')} tint={colors.highlight} />
    <Text numberOfLines={2} style={[AppTheme.textMedium, AppTheme.flex]}>
      {text}
    </Text>
  </PressSurface>
);

export function FormatChoice(props: { format: ExportFormats; onChange: (format: ExportFormats) => void }) {
  return (
    <View role="radiogroup" aria-label={t('export:choose_format')} style={styles.formats}>
      {[ExportFormats.PDF, ExportFormats.CSV].map((format) => {
        const isChosen = format === props.format;
        return (
          <ChoiceSurface
            key={format}
            role="radio"
            aria-checked={isChosen}
            aria-label={format.toUpperCase()}
            onPress={() => props.onChange(format)}
            pressedStyle={styles.pressed}
            style={[styles.field, styles.format, isChosen && styles.chosen]}
          >
            <Icon svgId={SvgIds[format]} size={iconSize('lg')} />
            <Text style={[AppTheme.subtitleMedium, AppTheme.flex]}>{format.toUpperCase()}</Text>
            {isChosen && <AnimatedCheck />}
          </ChoiceSurface>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  field: { ...AppTheme.greyArea, ...AppTheme.row, gap: spacing('md') },
  pressed: { opacity: 0.8 },
  formats: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing('md') },
  // On the smallest phones they stand one under the other.
  format: {
    flexGrow: 1,
    flexBasis: 135,
    paddingVertical: spacing('sm'),
    borderWidth: 2,
    borderColor: colors.lightGrey,
  },
  chosen: { backgroundColor: colors.highlightFaded, borderColor: colors.highlight },
});
