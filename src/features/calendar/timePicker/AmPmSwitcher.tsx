import { use } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { Text } from '@/components/text/Text';
import { AppTheme } from '@/components/theme';
import { surface } from '@/components/theme/surface';
import { localizedMoment } from '@/domain/dates/localizedDates';
import { chosenState } from '../access/chosenState';
import type { DisplayMode } from './clockMaths';
import { DisplayModeContext } from './DisplayModeContext';
import { useSwitchColors } from './entryColors';
import { FIELD_HEIGHT } from './TimeUnitInput';

export const AmPmSwitcher = ({ roundness, style }: { roundness: number; style?: StyleProp<ViewStyle> }) => (
  <View style={[styles.box, { borderRadius: roundness }, style]}>
    <Half half="AM" hour={1} />
    <Half half="PM" hour={23} />
  </View>
);

function Half({ half, hour }: { half: DisplayMode; hour: number }) {
  const { mode, setMode } = use(DisplayModeContext);
  const selected = mode === half;
  const { backgroundColor, color } = useSwitchColors(selected);
  return (
    // The chosen half does nothing, but is not disabled: it would lose the keyboard's focus.
    <QuietSurface
      {...surface({ focus: 'inside', enter: selected ? 'dialog' : undefined })}
      {...chosenState(selected)}
      onPress={() => !selected && setMode(half)}
      style={[AppTheme.flex, AppTheme.alignCenter, { backgroundColor }]}
    >
      <Text allowFontScaling={false} style={[selected ? AppTheme.titleSmall : AppTheme.textSmall, { color }]}>
        {localizedMoment().hour(hour).format('A')}
      </Text>
    </QuietSurface>
  );
}

const styles = StyleSheet.create({
  box: { ...AppTheme.borderLight, width: 50, height: FIELD_HEIGHT, overflow: 'hidden' },
});
