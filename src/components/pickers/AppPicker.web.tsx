import type { ChangeEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { unstable_createElement } from 'react-native-web';
import { type AppPickerProps, isUnset } from './appPickerProps';
import { Icon, SvgIds } from '../icons/Icon';
import { surface } from '../theme/surface';
import { AppTheme, BORDER_RADIUS, colors, spacing } from '../theme';

/** The browser's own drop-down list. */
export function AppPicker<Value extends string | number>(props: AppPickerProps<Value>) {
  const { items, selectedValue, onValueChange, containerStyle, style, accessibilityLabel } = props;
  const chosen = items.findIndex((item) => item.value === selectedValue);
  return (
    <View style={[AppTheme.borderLight, styles.frame, containerStyle]}>
      {unstable_createElement('select', {
        ...surface({ focus: 'inside' }),
        'aria-label': accessibilityLabel,
        value: chosen,
        onChange: ({ target }: ChangeEvent<HTMLSelectElement>) => {
          const item = items[target.selectedIndex - (chosen < 0 ? 1 : 0)];
          if (item) onValueChange?.(item.value, items.indexOf(item));
        },
        style: [
          AppTheme.textMedium,
          styles.list,
          { appearance: 'none' },
          isUnset(selectedValue) && styles.unset,
          style,
        ],
        children: [
          chosen < 0 && <option key="" value={-1} />,
          ...items.map((item, index) => (
            <option key={item.value} value={index}>
              {item.label}
            </option>
          )),
        ],
      })}
      <Icon svgId={SvgIds.arrowDown} tint={colors.empty} containerStyle={styles.arrow} />
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { alignSelf: 'flex-start', borderRadius: BORDER_RADIUS, backgroundColor: colors.white },
  list: {
    width: 200,
    height: 44,
    paddingStart: spacing('md'),
    paddingEnd: 36,
    borderWidth: 0,
    borderRadius: BORDER_RADIUS,
    backgroundColor: 'transparent',
  },
  arrow: { position: 'absolute', top: 12, end: spacing('md'), pointerEvents: 'none' },
  unset: { color: colors.empty },
});
