import { type ComponentType, type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { TextInput, type TextInputProps } from '@/components/inputs/TextInput';
import { AppTheme, BORDER_RADIUS, colors, iconSize, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { surface } from '@/components/theme/surface';

interface SearchFieldProps {
  value: string;
  placeholder: string;
  onChangeText: (text: string) => void;
  /** Stands in place of the icon. */
  end?: ReactNode;
  /** A sheet's own one inside sheets. */
  TextInputComponent?: ComponentType<Omit<TextInputProps, 'ref'>>;
  style?: StyleProp<ViewStyle>;
}

/** The filled search field of the chat tab. */
export function SearchField({ end, style, TextInputComponent = TextInput, ...input }: SearchFieldProps) {
  const [focused, setFocused] = useState(false);
  return (
    <View style={[styles.field, focused && styles.focused, style]}>
      <TextInputComponent
        {...surface({ focus: 'none' })}
        {...input}
        accessibilityLabel={input.placeholder}
        placeholderTextColor={colors.empty}
        autoCapitalize="none"
        autoCorrect={false}
        allowFontScaling={false}
        returnKeyType="done"
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[AppTheme.textMedium, styles.input]}
      />
      {end || <Icon svgId={SvgIds.search} size={iconSize('sm')} tint={colors.empty} />}
    </View>
  );
}

const styles = StyleSheet.create({
  field: {
    ...AppTheme.row,
    gap: spacing('sm'),
    height: 44,
    paddingHorizontal: spacing('md'),
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.lightGrey,
  },
  focused: { boxShadow: `0 0 0 2px ${colors.highlight}` },
  input: { flex: 1, minWidth: 0, height: '100%', paddingVertical: 0, textAlign: isRTL ? 'right' : 'left' },
});
