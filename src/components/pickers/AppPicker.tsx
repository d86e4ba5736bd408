import { useEffect, useRef } from 'react';
import {
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollView as NativeScrollView,
  StyleSheet,
  View,
} from 'react-native';
import { type AppPickerProps, isUnset } from './appPickerProps';
import { ScrollView } from '../scrolling/ScrollView';
import { Text } from '../text/Text';
import { AppTheme, BORDER_RADIUS, colors, spacing } from '../theme';

const ROW = 40;

type ScrollEvent = NativeSyntheticEvent<NativeScrollEvent>;

/** A wheel: the entry in its middle is the chosen one. */
export function AppPicker<Value extends string | number>(props: AppPickerProps<Value>) {
  const { items, selectedValue, onValueChange, containerStyle, style, itemStyle, accessibilityLabel } = props;
  const wheel = useRef<NativeScrollView>(null);
  const chosen = Math.max(
    0,
    items.findIndex((item) => item.value === selectedValue),
  );
  useEffect(() => wheel.current?.scrollTo({ y: chosen * ROW }), [chosen]);

  const choose = (index: number) => {
    const item = items[Math.min(Math.max(index, 0), items.length - 1)];
    if (item && item.value !== selectedValue) onValueChange?.(item.value, items.indexOf(item));
  };
  const settle = ({ nativeEvent }: ScrollEvent) => choose(Math.round(nativeEvent.contentOffset.y / ROW));
  /** A drag that is let go on a row has no momentum on iPhones. */
  const letGo = (event: ScrollEvent) => {
    const { contentOffset, targetContentOffset: target } = event.nativeEvent;
    if (target && Math.abs(target.y - contentOffset.y) < 1) settle(event);
  };
  const color = isUnset(selectedValue) ? colors.empty : colors.text;
  return (
    <View
      accessible
      role="slider"
      accessibilityLabel={accessibilityLabel}
      accessibilityValue={{ text: items[chosen]?.label }}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) => choose(chosen + (nativeEvent.actionName === 'increment' ? 1 : -1))}
      style={[AppTheme.borderLight, styles.frame, containerStyle]}
    >
      <View pointerEvents="none" style={styles.middle} />
      <ScrollView
        ref={wheel}
        nestedScrollEnabled
        snapToInterval={ROW}
        decelerationRate="fast"
        contentOffset={{ x: 0, y: chosen * ROW }}
        contentContainerStyle={styles.rows}
        onMomentumScrollEnd={settle}
        onScrollEndDrag={letGo}
        style={[styles.wheel, style]}
      >
        {items.map((item, index) => (
          <Text
            key={item.value}
            numberOfLines={1}
            onPress={() => choose(index)}
            style={[AppTheme.textMedium, styles.row, { color }, index !== chosen && styles.beside, itemStyle]}
          >
            {item.label}
          </Text>
        ))}
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { overflow: 'hidden', borderRadius: BORDER_RADIUS, backgroundColor: colors.white },
  middle: { position: 'absolute', top: ROW, start: 0, end: 0, height: ROW, backgroundColor: colors.lightGrey },
  wheel: { width: 200, height: 3 * ROW },
  rows: { paddingVertical: ROW },
  row: { height: ROW, lineHeight: ROW, paddingHorizontal: spacing('sm'), textAlign: 'center' },
  beside: { opacity: 0.6 },
});
