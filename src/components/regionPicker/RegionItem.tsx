import { memo } from 'react';
import { type ColorValue, StyleSheet, View } from 'react-native';
import { Flag } from '../icons/Flag';
import { PressSurface } from '../surfaces/PressSurface';
import { Text } from '../text/Text';
import { AppTheme, BORDER_RADIUS, colors, fontWeightStyle, spacing } from '../theme';
import { ITEM_HEIGHT } from './wheel';

interface RegionItemProps {
  name: string;
  code: string;
  index: number;
  /** Of the name. */
  color?: ColorValue;
  showName?: boolean;
  selected?: boolean;
  onPress?: (code: string, index: number) => void;
}

/** One row, at its place in the list. */
export const RegionItem = memo(function RegionItem(props: RegionItemProps) {
  const { name, code, index, color, showName = false, selected = false, onPress } = props;
  return (
    <View style={[styles.row, { top: index * ITEM_HEIGHT }]}>
      {showName && (
        <Text
          // Three lines fill the row.
          numberOfLines={3}
          maxFontSizeMultiplier={1}
          style={[name.length > LONG_NAME ? AppTheme.titleLarge : AppTheme.titleExtraLarge, styles.name, { color }]}
        >
          {name}
        </Text>
      )}
      {onPress ? (
        <PressSurface
          id={rowId(code)}
          role="option"
          // The search field has the keyboard's focus and moves the wheel.
          tabIndex={-1}
          aria-label={name}
          aria-selected={selected}
          onPress={() => onPress(code, index)}
          style={styles.flag}
          hoverStyle={styles.hovered}
          pressedStyle={styles.pressed}
        >
          <Flag code={code} />
        </PressSurface>
      ) : (
        <View style={styles.flag}>
          <Flag code={code} />
        </View>
      )}
    </View>
  );
});

/** By which the search field names the chosen row to screen readers. */
export const rowId = (code: string): string => `region-${code}`;

/** Names with more letters stand in smaller ones. */
const LONG_NAME = 36;
const FLAG_MARGIN = spacing('sm');

const styles = StyleSheet.create({
  row: {
    position: 'absolute',
    start: 0,
    end: 0,
    height: ITEM_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  name: { ...fontWeightStyle('heavy'), flexShrink: 1, maxWidth: '90%' },
  // Easier to hit than the picture alone.
  flag: { padding: FLAG_MARGIN, marginStart: 'auto', marginEnd: -FLAG_MARGIN, borderRadius: BORDER_RADIUS },
  hovered: { backgroundColor: colors.bg },
  pressed: { backgroundColor: colors.highlightFaded },
});
