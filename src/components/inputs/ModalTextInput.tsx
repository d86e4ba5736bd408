import { type ComponentType, memo, type Ref, useState } from 'react';
import {
  Platform,
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextInput as NativeTextInput,
  View,
  type ViewStyle,
} from 'react-native';
import { toPlainAmount, toTypedAmount } from '@/domain/pay/money';
import { toPlainDecimal, toPlainHours, toPlainMinutes } from '@/domain/utils/typedNumber';
import { t } from '@/i18n';
import { isRTL } from '../theme/direction';
import { FieldLine, type FieldLook } from './FieldLine';
import { Icon, SvgIds } from '../icons/Icon';
import { useNumberKeys, useTypedNumber } from './numberText';
import { surface } from '../theme/surface';
import { Text, type TextProps } from '../text/Text';
import { TextInput, type TextInputProps } from './TextInput';
import { AppTheme, colors, spacing } from '../theme';
import { useCombinedRefs } from '../hooks/useCombinedRefs';

export interface ModalTextInputProps extends FieldLook, Omit<TextInputProps, 'ref' | 'placeholder'> {
  /** Makes it a row that shows the value and opens something. */
  onPress?: () => void;
  /** For the text of such a row. */
  textProps?: TextProps;
  /** Takes numbers only; for hours and minutes also a time as "1:30". */
  numberInput?: boolean | 'money' | 'hours' | 'minutes';
  /** Of an amount of money. */
  currency?: string;
  /** Such an amount may be below zero, as a discount is. */
  signed?: boolean;
  /** No clear button. */
  disableDone?: boolean;
  /** The field to draw: a sheet's own one inside sheets. */
  TextInputComponent?: ComponentType<TextInputProps>;
  innerRef?: Ref<NativeTextInput>;
  containerStyle?: StyleProp<ViewStyle>;
}

/** The field of forms and sheets. Drawn again only when one of its properties is another one. */
export const ModalTextInput = memo(function ModalTextInput(props: ModalTextInputProps) {
  return props.onPress ? <ValueRow {...props} /> : <Field {...props} />;
});

function ValueRow({ value, editable, onPress, textProps, accessibilityLabel, ...props }: ModalTextInputProps) {
  return (
    <Pressable
      {...surface({ slop: 'small' })}
      role="button"
      hitSlop={AppTheme.hitSlopLarge}
      accessibilityLabel={accessibilityLabel ?? [props.placeholder, value].filter(Boolean).join(', ')}
      disabled={editable === false}
      onPress={onPress}
      style={[styles.field, props.containerStyle]}
    >
      <FieldLine {...props} hasText={Boolean(value)}>
        <Text numberOfLines={1} {...textProps} style={[AppTheme.textMedium, styles.value, textProps?.style]}>
          {value}
        </Text>
      </FieldLine>
    </Pressable>
  );
}

/** The one with a minus. iOS has none among its number pads. */
const SIGNED_KEYBOARD = Platform.OS === 'android' ? 'numeric' : 'numbers-and-punctuation';

/** Longer texts are cut while nobody edits them. */
const MAX_HEIGHT = 200;

function Field(props: ModalTextInputProps) {
  const { error, errorMessage, svgId, icon, iconComponent, iconSize, iconColor, RightComponent, ...rest } = props;
  const { placeholder, numberInput, currency, signed, disableDone, innerRef, containerStyle, ...field } = rest;
  const look = { placeholder, error, errorMessage, svgId, icon, iconComponent, iconSize, iconColor, RightComponent };
  const { TextInputComponent = TextInput, value, defaultValue = '', style, ...input } = field;

  const [focused, setFocused] = useState(false);
  const [isTall, setTall] = useState(false);
  const [typed, setTyped] = useState(defaultValue);
  const view = useCombinedRefs(innerRef);
  const focus = () => view.current?.focus();

  const change = (text: string) => {
    setTyped(text);
    input.onChangeText?.(text);
  };
  const shown = numberInput === 'money' && value ? toTypedAmount(value, currency) : value;
  // A minus alone is no amount yet.
  const toAmount = (text: string) => (signed && text === '-' ? '' : toPlainAmount(text, currency));
  const readers = { money: toAmount, hours: toPlainHours, minutes: toPlainMinutes };
  const toPlain = typeof numberInput === 'string' ? readers[numberInput] : toPlainDecimal;
  const number = useTypedNumber(value, change, toPlain);
  const keepNumber = useNumberKeys(input.onKeyPress, toPlain);
  return (
    <View style={[styles.field, containerStyle]}>
      <FieldLine {...look} hasText={Boolean(value ?? typed)} focused={focused} onErrorPress={focus}>
        <TextInputComponent
          {...surface({ focus: 'none' })}
          accessibilityLabel={placeholder}
          aria-invalid={error}
          keyboardType={numberInput ? (signed ? SIGNED_KEYBOARD : 'decimal-pad') : undefined}
          {...input}
          ref={view}
          value={(numberInput && focused ? number.typed : undefined) ?? shown}
          defaultValue={value === undefined ? defaultValue : undefined}
          onChangeText={numberInput ? number.change : change}
          onKeyPress={numberInput ? keepNumber : input.onKeyPress}
          onFocus={(event) => {
            setFocused(true);
            input.onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            number.leave();
            input.onBlur?.(event);
          }}
          onContentSizeChange={(event) => {
            setTall(event.nativeEvent.contentSize.height >= MAX_HEIGHT);
            input.onContentSizeChange?.(event);
          }}
          style={[AppTheme.textMedium, styles.input, input.multiline && growing, !focused && styles.cut, style]}
        />
        {Platform.OS !== 'web' && focused && !disableDone && !!value && <ClearButton onPress={() => change('')} />}
      </FieldLine>
      {isTall && !focused && (
        <Text onPress={focus} maxFontSizeMultiplier={1} style={[AppTheme.textSmall, styles.more]}>
          {t('common:tap_to_show_more')}
        </Text>
      )}
    </View>
  );
}

const ClearButton = ({ onPress }: { onPress: () => void }) => (
  <Pressable
    role="button"
    accessibilityLabel={t('common:clear')}
    hitSlop={AppTheme.hitSlop}
    onPress={onPress}
    style={styles.clear}
  >
    <Icon svgId={SvgIds.close} size={11} tint={colors.white} />
  </Pressable>
);

/** The browser's field does not grow with its text by itself. */
const growing: object = Platform.OS === 'web' ? { fieldSizing: 'content' } : {};

const styles = StyleSheet.create({
  field: { marginTop: spacing('sm') },
  value: { flex: 1, paddingBottom: 1 },
  input: { flex: 1, minWidth: 0, paddingTop: 0, paddingBottom: 1, textAlign: isRTL ? 'right' : 'left' },
  cut: { maxHeight: MAX_HEIGHT, overflow: 'hidden' },
  clear: {
    width: 16,
    height: 16,
    alignItems: 'center',
    justifyContent: 'center',
    alignSelf: 'center',
    marginStart: spacing('sm'),
    borderRadius: 8,
    backgroundColor: colors.empty,
  },
  more: { height: 24, lineHeight: 24, color: colors.highlight },
});
