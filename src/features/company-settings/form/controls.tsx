import { type ReactNode, type Ref, use } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { ButtonSmall, type ButtonSmallProps } from '@/components/buttons/ButtonSmall';
import { Icon, type SvgId, SvgIds } from '@/components/icons/Icon';
import { TextInput, type TextInputProps } from '@/components/inputs/TextInput';
import { SheetTextInput } from '@/components/sheets/sheetViews';
import { PressSurface, type PressSurfaceProps } from '@/components/surfaces/PressSurface';
import { startAligned } from '@/components/text/startAligned';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import { DayPicker } from '@/features/calendar/views';
import { SettingsHost } from './contract';

/** A pill that is solid while it is chosen. */
export const Choice = ({ selected, ...button }: ButtonSmallProps & { selected: boolean }) => (
  <ButtonSmall
    lightStyle={!selected}
    {...{ [Platform.OS === 'web' ? 'aria-pressed' : 'aria-selected']: selected }}
    {...button}
  />
);

export const Pills = ({ children }: { children: ReactNode }) => <View style={styles.pills}>{children}</View>;

/** Fields share a row as far as there is room. */
export const FieldRow = ({ children }: { children: ReactNode }) => <View style={styles.fields}>{children}</View>;

/** A field of a `FieldRow` under its caption. */
export const Field = ({ caption, children }: { caption: string; children: ReactNode }) => (
  <View style={styles.field}>
    <Text style={AppTheme.inputHeader}>{caption}</Text>
    {children}
  </View>
);

/** A sheet follows the keyboard only for its own kind of field. */
export function SettingInput(props: TextInputProps) {
  const { ref, ...rest } = props;
  if (!use(SettingsHost).inSheet) return <TextInput {...props} />;
  return <SheetTextInput {...rest} ref={(input) => setRef(ref, input ?? null)} />;
}

export const BoxedInput = ({ error, ...input }: TextInputProps & { error?: boolean }) => (
  <SettingInput aria-invalid={error} {...input} style={[AppTheme.input, startAligned, error && fieldStyles.error]} />
);

/** Looks like a boxed field and opens a picker. */
export const PickerField = ({ value, icon, ...press }: PressSurfaceProps & { value?: string; icon: SvgId }) => (
  <PressSurface {...press} style={AppTheme.inputView}>
    <Text style={[AppTheme.textMedium, AppTheme.flex]}>{value}</Text>
    <Icon svgId={icon} size={iconSize('sm')} tint={colors.highlight} />
  </PressSurface>
);

export const Hint = ({ text }: { text: string }) => (
  <View style={styles.hint}>
    <Icon svgId={SvgIds.info} size={18} tint={colors.textMeta} />
    <Text style={[AppTheme.textSmallMeta, AppTheme.flex]}>{text}</Text>
  </View>
);

export const Divider = () => <View style={AppTheme.borderLightBottom} />;

/** Keeps the chosen weekdays in rising order. */
export const Weekdays = ({ days, onChange }: { days: number[]; onChange: (days: number[]) => void }) => (
  <DayPicker
    hideDates
    selectedDays={days}
    onDaySelected={(day) =>
      onChange(days.includes(day) ? days.filter((other) => other !== day) : [...days, day].sort((a, b) => a - b))
    }
    style={styles.weekdays}
  />
);

export const fieldStyles = StyleSheet.create({ error: { borderWidth: 2, borderColor: colors.red } });

function setRef<Value>(ref: Ref<Value> | undefined, value: Value | null): void {
  if (typeof ref === 'function') ref(value);
  else if (ref) ref.current = value;
}

const styles = StyleSheet.create({
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing('sm') },
  fields: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-end', gap: spacing('lg') },
  field: { flexGrow: 1, flexShrink: 1, flexBasis: 200, gap: spacing('xs') },
  hint: { flexDirection: 'row', gap: spacing('sm') },
  weekdays: { width: '100%', maxWidth: 380 },
});
