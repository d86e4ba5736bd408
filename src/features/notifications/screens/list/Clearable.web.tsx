import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { IconButton } from '@/components/buttons/IconButton';
import { SvgIds } from '@/components/icons/Icon';
import { AppTheme, HORIZONTAL_PADDING } from '@/components/theme';
import { t } from '@/i18n';
import type { ClearableProps } from './clearableProps';

/** A row that rises under the pointer and shows its clear button. Touch screens show the button all the time. */
export function Clearable({ onClear, children }: ClearableProps) {
  const [isHovered, setHovered] = useState(false);
  const [isFocused, setFocused] = useState(false);
  const showsButton = isHovered || isFocused || matchMedia('(hover: none)').matches;
  return (
    <View
      onPointerEnter={() => setHovered(true)}
      onPointerLeave={() => setHovered(false)}
      style={isHovered && styles.raised}
    >
      {children}
      <View pointerEvents="box-none" style={[styles.place, !showsButton && styles.hidden]}>
        <IconButton
          lightStyle
          icon={SvgIds.trashFilled}
          accessibilityLabel={t('common:clear')}
          onPress={onClear}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  raised: { ...AppTheme.shadow, zIndex: 1 },
  place: { position: 'absolute', top: 0, bottom: 0, end: HORIZONTAL_PADDING * 2.5, justifyContent: 'center' },
  hidden: { opacity: 0 },
});
