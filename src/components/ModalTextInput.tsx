/*
 * Draws one form field in two shapes: a row that shows a value and reacts to a press, or a field
 * to type in. Both share the label, the icon, the line beneath and the error message, which are
 * prepared before the shape is chosen. The field keeps three things itself: whether it has the
 * focus, whether its text is tall, and the text last typed. From these follow the place of the
 * label, the cut of long texts and the clear button, while the caller's own handlers are still
 * called.
 */
import { type ComponentType, memo, type ReactNode, type Ref, useState } from 'react';
import {
  type ColorValue,
  type ImageSourcePropType,
  Image,
  Platform,
  Pressable,
  type StyleProp,
  StyleSheet,
  type TextInput as NativeTextInput,
  View,
  type ViewStyle,
} from 'react-native';
import { t } from '@/i18n';
import { isRTL } from './direction';
import { FieldLabel } from './FieldLabel';
import { Icon, type SvgId, SvgIds } from './Icon';
import { useNumberChange } from './numberText';
import { startAligned } from './startAligned';
import { surface } from './surface';
import { Text, type TextProps } from './Text';
import { TextInput, type TextInputProps } from './TextInput';
import { AppTheme, colors, iconSize, spacing } from './theme';
import { useCombinedRefs } from './useCombinedRefs';

export interface ModalTextInputProps extends Omit<TextInputProps, 'ref'> {
  /** Makes it a row that shows the value and opens something. */
  onPress?: () => void;
  error?: boolean;
  /**
   * Shown only while `error` is set. Without a text the line still turns red.
   */
  errorMessage?: string;
  /** Takes numbers only. */
  numberInput?: boolean;
  /**
   * Wins over `icon`, which in turn wins over `iconComponent`.
   */
  svgId?: SvgId;
  icon?: ImageSourcePropType;
  /** Stands in for the icon. */
  iconComponent?: ReactNode;
  iconSize?: number;
  /**
   * Gives way to red while there is an error.
   */
  iconColor?: ColorValue;
  /** Stands after the text, inside the line. */
  RightComponent?: ReactNode;
  /** No clear button. */
  disableDone?: boolean;
  /** The field to draw: a sheet's own one inside sheets. */
  TextInputComponent?: ComponentType<TextInputProps>;
  /**
   * Joined with the component's own ref, which it needs to focus the field.
   */
  innerRef?: Ref<NativeTextInput>;
  /** For the text of a row that opens something. */
  textProps?: TextProps;
  containerStyle?: StyleProp<ViewStyle>;
}

/** Longer texts are cut while nobody edits them. */
const MAX_HEIGHT = 200;

/** The field of forms and sheets: its name floats above the text once there is text. */
export const ModalTextInput = memo(function ModalTextInput(props: ModalTextInputProps) {
  const {
    onPress,
    error = false,
    errorMessage,
    placeholder,
    RightComponent,
    containerStyle,
    innerRef,
    ...rest
  } = props;
  // What is left after these steps goes to the field as it is, so a new prop of this component
  // must be taken out here.
  const { numberInput, svgId, icon, iconComponent, iconSize: size, iconColor, disableDone, textProps, ...field } = rest;
  const { TextInputComponent = TextInput, style, ...input } = field;
  const { value, defaultValue = '', editable, multiline } = input;

  const [focused, setFocused] = useState(false);
  const [isTall, setTall] = useState(false);
  // Tells the label about the text when the caller passes no `value`. A later change of
  // `defaultValue` has no effect here.
  const [typed, setTyped] = useState(defaultValue);
  const view = useCombinedRefs(innerRef);
  const focus = () => view.current?.focus();

  // Typing and the clear button both end here, so the label and the caller learn of the same text.
  const change = (text: string) => {
    setTyped(text);
    input.onChangeText?.(text);
  };
  const changeNumber = useNumberChange(change);

  // Decided after the hooks, which have to run in the same order for both shapes.
  const isRow = onPress !== undefined;
  const hasIcon = Boolean(svgId ?? icon ?? iconComponent);
  // Text raises the label, and `value` comes before what was typed: an empty `value` keeps it down
  // even if `typed` holds something. With an icon the label starts after the icon and its gap.
  const label = (
    <FieldLabel
      text={placeholder}
      raised={Boolean(isRow ? value : (value ?? typed))}
      start={hasIcon ? ICON_SIZE + spacing('sm') : 0}
    />
  );
  const leading = hasIcon && (
    <View style={styles.icon}>
      <LeadingIcon
        svgId={svgId}
        image={icon}
        size={size ?? ICON_SIZE}
        tint={error ? colors.red : (iconColor ?? colors.highlight)}
      >
        {iconComponent}
      </LeadingIcon>
    </View>
  );
  // The error stands last, so its red wins over the colour of the focus.
  const line = [styles.line, focused && styles.focused, error && styles.error];

  if (isRow) {
    // The spoken name joins placeholder and value, as in 'Date, Monday', and skips whichever is
    // empty. The row is disabled only by an explicit `editable={false}`; leaving the prop out
    // keeps it open to presses.
    return (
      <Pressable
        {...surface({ slop: 'small' })}
        role="button"
        hitSlop={AppTheme.hitSlopLarge}
        accessibilityLabel={input.accessibilityLabel ?? [placeholder, value].filter(Boolean).join(', ')}
        disabled={editable === false}
        onPress={onPress}
        style={[styles.field, containerStyle]}
      >
        <View style={line}>
          {leading}
          {label}
          <Text
            numberOfLines={1}
            {...textProps}
            style={[AppTheme.textMedium, startAligned, styles.value, textProps?.style]}
          >
            {value}
          </Text>
          {RightComponent}
        </View>
        {error && <ErrorMessage text={errorMessage} />}
      </Pressable>
    );
  }

  // The props before the spread are defaults that the caller may replace. Those after it belong to
  // this component, which is why the handlers call the caller's ones themselves. The field gets no
  // placeholder because the label shows it.
  return (
    <View style={[styles.field, containerStyle]}>
      <View style={line}>
        {leading}
        <TextInputComponent
          {...surface({ focus: 'none' })}
          accessibilityLabel={placeholder}
          aria-invalid={error}
          keyboardType={numberInput ? 'decimal-pad' : undefined}
          {...input}
          ref={view}
          placeholder={undefined}
          onChangeText={numberInput ? changeNumber : change}
          onFocus={(event) => {
            // Lifts the cut, so the whole text can be seen while it is edited.
            setFocused(true);
            input.onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            input.onBlur?.(event);
          }}
          onContentSizeChange={(event) => {
            // The same limit as in the style that cuts the text, so the hint to show more appears
            // just when the text fills that height. It waits until the focus is gone.
            setTall(event.nativeEvent.contentSize.height >= MAX_HEIGHT);
            input.onContentSizeChange?.(event);
          }}
          style={[AppTheme.textMedium, styles.input, multiline && growing, !focused && styles.cut, style]}
        />
        {Platform.OS !== 'web' && focused && !disableDone && !!value && <ClearButton onPress={() => change('')} />}
        {RightComponent}
        {label}
      </View>
      {error && <ErrorMessage text={errorMessage} onPress={focus} />}
      {isTall && !focused && (
        <Text onPress={focus} maxFontSizeMultiplier={1} style={[AppTheme.textSmall, startAligned, styles.more]}>
          {t('common:tap_to_show_more')}
        </Text>
      )}
    </View>
  );
});

interface LeadingIconProps {
  svgId?: SvgId;
  image?: ImageSourcePropType;
  size: number;
  tint: ColorValue;
  children: ReactNode;
}

/**
 * Takes the first picture it finds. Size and tint reach the first two kinds; a component of the
 * caller's own is drawn as it came.
 */
function LeadingIcon({ svgId, image, size, tint, children }: LeadingIconProps) {
  if (svgId) return <Icon svgId={svgId} size={size} tint={tint} />;
  if (image) return <Image source={image} tintColor={tint} style={{ width: size, height: size }} />;
  return children;
}

/**
 * An absent or empty text draws nothing, so no empty alert takes up room. A press leads back into
 * the field; the row passes no handler.
 */
function ErrorMessage({ text, onPress }: { text?: string; onPress?: () => void }) {
  if (!text) return null;
  return (
    <Text
      role="alert"
      onPress={onPress}
      maxFontSizeMultiplier={1}
      style={[AppTheme.textSmall, startAligned, styles.message]}
    >
      {text}
    </Text>
  );
}

/**
 * Appears only on native platforms, with the focus and a non-empty `value`, so a field that keeps
 * its own text does not get it. The circle is just 16 wide, hence the larger area for touch.
 */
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

/**
 * The component reads this only when it draws, but the styles read it at once, so it has to stay
 * above them.
 */
const ICON_SIZE = iconSize('md');

/** The browser's field does not grow with its text by itself. */
const growing: object = Platform.OS === 'web' ? { fieldSizing: 'content' } : {};

/**
 * The line takes up 42 in each state: 41 and a margin of 1 at rest, or 42 without a margin under
 * focus or error, where the thicker border uses the extra point. Changing one of these numbers
 * alone would make the form jump.
 */
const styles = StyleSheet.create({
  field: { marginTop: spacing('sm') },
  line: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    minHeight: 41,
    marginBottom: 1,
    paddingTop: spacing('md'),
    paddingBottom: spacing('xs'),
    borderBottomWidth: 1,
    borderBottomColor: colors.lightGreyUnderlay,
  },
  // The line grows into its margin: the text stays where it is.
  focused: { minHeight: 42, marginBottom: 0, borderBottomWidth: 2, borderBottomColor: colors.highlight },
  error: { minHeight: 42, marginBottom: 0, borderBottomWidth: 2, borderBottomColor: colors.red },
  icon: {
    width: ICON_SIZE,
    height: ICON_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    marginEnd: spacing('sm'),
  },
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
  message: { marginTop: spacing('xs'), color: colors.red },
  more: { height: 24, lineHeight: 24, color: colors.highlight },
});
