import { memo, useRef, useState } from 'react';
import { Platform, Pressable, StyleSheet, type TextInput as NativeTextInput, View } from 'react-native';
import Animated, { Easing, useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Lookup } from '@/i18n';
import { useTimingTransition } from '../motion/animations';
import { isRTL } from '../theme/direction';
import { Icon, SvgIds } from '../icons/Icon';
import { surface } from '../theme/surface';
import { EntryContext, noEntry } from '../inputs/entryContext';
import { TextInput } from '../inputs/TextInput';
import { AppTheme, colors, spacing } from '../theme';
import { rowId } from './RegionItem';
import { WHEEL_ID } from './RegionListComponent';

interface RegionSearchProps {
  value: string;
  onChangeText: (text: string) => void;
  /** The code of the region that arrow keys have moved to. */
  chosen?: string;
  t: Lookup;
}

/** A search icon whose field appears when it is needed. */
export const RegionSearch = memo(function RegionSearch({ value, onChangeText, chosen, t }: RegionSearchProps) {
  const [focused, setFocused] = useState(false);
  const opacity = useTimingTransition(focused || value !== '', fade);
  const shown = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  const field = useRef<NativeTextInput>(null);
  const insets = useSafeAreaInsets();
  const toggle = () => (focused && !value ? field.current?.blur() : field.current?.focus());
  return (
    <View {...keepsFocus} style={[styles.bar, { top: insets.top + 20 }]}>
      <Pressable
        {...surface({ slop: 'small' })}
        role="button"
        accessibilityLabel={t('common:search')}
        // The field itself is there for the Tab key.
        tabIndex={-1}
        hitSlop={AppTheme.hitSlop}
        onPress={toggle}
        style={styles.icon}
      >
        <Icon svgId={SvgIds.search} size={30} tint={colors.highlight} />
      </Pressable>
      <Animated.View style={[AppTheme.flex, shown]}>
        <EntryContext value={noEntry}>
          <TextInput
            {...surface({ focus: 'none' })}
            {...listRole(chosen)}
            ref={field}
            value={value}
            onChangeText={onChangeText}
            onFocus={() => setFocused(true)}
            onBlur={() => setFocused(false)}
            autoFocus={isWeb}
            // Enter is for "Done" there; without a match the search goes on.
            blurOnSubmit={!isWeb}
            autoCorrect={false}
            placeholder={t('common:search')}
            accessibilityLabel={t('common:search')}
            returnKeyType="done"
            style={[AppTheme.textMedium, styles.field, focused && styles.focused]}
          />
        </EntryContext>
      </Animated.View>
    </View>
  );
});

const isWeb = Platform.OS === 'web';
/** What the icon takes off the field's width. */
const ICON_SIZE = 42;
const fade = { duration: 500, easing: Easing.out(Easing.quad) };

/** A mouse on the icon would take the focus out of the field before the press is known. */
const keepsFocus: object = {
  onMouseDown: (event: MouseEvent) => {
    if (!(event.target instanceof HTMLInputElement)) event.preventDefault();
  },
};

/** In the browser the field steers the wheel: it tells which row its arrow keys have reached. */
const listRole = (chosen?: string): object =>
  isWeb
    ? {
        role: 'combobox',
        'aria-expanded': true,
        'aria-controls': WHEEL_ID,
        'aria-activedescendant': chosen && rowId(chosen),
      }
    : {};

const styles = StyleSheet.create({
  // The column of flags stays free.
  bar: {
    position: 'absolute',
    start: 20,
    end: 80,
    maxWidth: 230 + ICON_SIZE,
    flexDirection: 'row',
    alignItems: 'center',
  },
  icon: { width: ICON_SIZE, height: ICON_SIZE, justifyContent: 'center', alignItems: 'flex-start' },
  field: {
    height: 41,
    marginBottom: 1,
    paddingVertical: spacing('sm'),
    borderBottomWidth: 1,
    borderBottomColor: colors.highlight,
    textAlign: isRTL ? 'right' : 'left',
  },
  focused: { height: 42, marginBottom: 0, borderBottomWidth: 2 },
});
