import { type ComponentType, useState } from 'react';
import { Keyboard, Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { Lookup } from '@/i18n';
import { isRTL } from '../theme/direction';
import { EntryContext, noEntry } from './entryContext';
import { Icon, SvgIds } from '../icons/Icon';
import { surface } from '../theme/surface';
import { Text } from '../text/Text';
import { TextInput, type TextInputProps } from './TextInput';
import { AppTheme, BORDER_RADIUS, colors, iconSize } from '../theme';

interface SearchBarProps extends Pick<TextInputProps, 'value' | 'onFocus' | 'onBlur'> {
  onChangeText: (text: string) => void;
  /** Called once "Cancel" has emptied the field. */
  onCancel?: () => void;
  hideCancel?: boolean;
  t: Lookup;
  /** The field to draw: a sheet's own one inside sheets. */
  TextInputComponent?: ComponentType<Omit<TextInputProps, 'ref'>>;
  style?: StyleProp<ViewStyle>;
}

export function SearchBar(props: SearchBarProps) {
  const { value, onChangeText, onFocus, onBlur, hideCancel = false, t, TextInputComponent = TextInput } = props;
  const [focused, setFocused] = useState(false);
  const cancel = () => {
    onChangeText('');
    props.onCancel?.();
    setTimeout(() => Keyboard.dismiss(), 100);
  };
  return (
    <View style={[styles.bar, focused && styles.focused, props.style]}>
      <Icon svgId={SvgIds.search} size={iconSize('sm')} tint={colors.empty} />
      <EntryContext value={noEntry}>
        <TextInputComponent
          {...surface({ focus: 'none' })}
          value={value}
          onChangeText={onChangeText}
          onFocus={(event) => {
            setFocused(true);
            onFocus?.(event);
          }}
          onBlur={(event) => {
            setFocused(false);
            onBlur?.(event);
          }}
          placeholder={t('common:search')}
          accessibilityLabel={t('common:search')}
          placeholderTextColor={colors.empty}
          autoCapitalize="none"
          autoCorrect={false}
          returnKeyType="done"
          style={[AppTheme.textMedium, styles.input]}
        />
      </EntryContext>
      {!hideCancel && !!value && (
        <Pressable {...surface({ slop: 'large' })} role="button" hitSlop={AppTheme.hitSlopLarge} onPress={cancel}>
          <Text style={AppTheme.textGrey}>{t('common:cancel')}</Text>
        </Pressable>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    height: 44,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderColor: colors.lightGreyUnderlay,
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.white,
  },
  focused: { borderColor: colors.highlight, boxShadow: `0 0 0 1px ${colors.highlight}` },
  input: { flex: 1, minWidth: 0, height: 40, paddingVertical: 0, textAlign: isRTL ? 'right' : 'left' },
});
