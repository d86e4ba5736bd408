import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { Pressable, StyleSheet, type TextInput as NativeTextInput, View } from 'react-native';
import { useOnChange } from '@/components/hooks/hooks';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { TextInput, type TextInputProps } from '@/components/inputs/TextInput';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, iconSize, normalize, spacing } from '@/components/theme';
import { surface } from '@/components/theme/surface';
import { t } from '@/i18n';
import { createLabel, type Label } from './labels';

export type LabelSearchHandle = Pick<NativeTextInput, 'focus'>;

interface LabelSearchProps extends Omit<TextInputProps, 'ref'> {
  labels: readonly Label[];
  onSubmit: (label: Label) => void;
  onDelete: (label: Label) => void;
  value: string;
  onChangeText: (text: string) => void;
  /** A text that fails it becomes no chip: the return key leaves the field and calls `onSubmitEditing`. */
  validation?: (text: string) => boolean;
  ref?: Ref<LabelSearchHandle>;
}

/** A field whose texts become chips. A first press or backspace marks a chip, the second deletes it. */
export function LabelSearch({ labels, onSubmit, onDelete, validation, ref, ...input }: LabelSearchProps) {
  const { value, onChangeText } = input;
  const field = useRef<NativeTextInput>(null);
  const [marked, setMarked] = useState<Label>();
  const [focused, setFocused] = useState(false);
  const focus = () => field.current?.focus();
  useImperativeHandle(ref, () => ({ focus }));
  useOnChange(labels, () => setMarked(undefined));

  const strike = (label?: Label) => (label && label === marked ? onDelete(label) : setMarked(label));
  const submit: TextInputProps['onSubmitEditing'] = (event) => {
    if (validation && !validation(value)) {
      field.current?.blur();
      return input.onSubmitEditing?.(event);
    }
    onChangeText('');
    onSubmit(createLabel(value));
  };

  return (
    <View style={[AppTheme.inputView, styles.box, focused && styles.focused]}>
      <Pressable aria-hidden tabIndex={-1} onPress={focus} style={StyleSheet.absoluteFill} />
      {labels.map((label) => (
        <LabelItem key={label.id} text={label.label} marked={label === marked} onPress={() => strike(label)} />
      ))}
      <TextInput
        {...surface({ focus: 'none' })}
        allowFontScaling={false}
        autoCapitalize="none"
        returnKeyType="done"
        blurOnSubmit={false}
        {...input}
        ref={field}
        onChangeText={(text) => {
          setMarked(undefined);
          onChangeText(text);
        }}
        onFocus={() => {
          setMarked(undefined);
          setFocused(true);
        }}
        onBlur={() => setFocused(false)}
        onKeyPress={({ nativeEvent }) => nativeEvent.key === 'Backspace' && !value && strike(marked ?? labels.at(-1))}
        onSubmitEditing={submit}
        style={styles.input}
      />
    </View>
  );
}

const LabelItem = ({ text, marked, onPress }: { text: string; marked: boolean; onPress: () => void }) => (
  <PressSurface
    accessibilityLabel={marked ? `${t('common:remove')}: ${text}` : text}
    onPress={onPress}
    style={[AppTheme.row, styles.chip, marked && styles.marked]}
  >
    <Text numberOfLines={1} style={[marked ? AppTheme.text : AppTheme.textWhite, styles.text]}>
      {text}
    </Text>
    {marked && <Icon svgId={SvgIds.close} size={iconSize('xxs')} />}
  </PressSurface>
);

const CHIP_HEIGHT = normalize(30);

const styles = StyleSheet.create({
  box: { flexWrap: 'wrap', justifyContent: 'flex-start', paddingVertical: spacing('sm') },
  focused: { borderColor: colors.highlight, boxShadow: `inset 0 0 0 1px ${colors.highlight}` },
  input: { position: 'relative', flexGrow: 1, flexBasis: 150, minWidth: 150, height: CHIP_HEIGHT, padding: 0 },
  chip: {
    maxWidth: '100%',
    height: CHIP_HEIGHT,
    gap: spacing('xs'),
    paddingHorizontal: 10,
    borderRadius: CHIP_HEIGHT,
    borderWidth: 1,
    borderColor: colors.highlight,
    backgroundColor: colors.highlight,
  },
  marked: { borderColor: colors.lightGreyUnderlay, backgroundColor: colors.lightGrey },
  text: { flexShrink: 1 },
});
