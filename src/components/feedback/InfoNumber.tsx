import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { deviceNumber } from '@/domain/utils/format';
import { Text } from '../text/Text';
import { AppTheme, colors } from '../theme';

interface InfoNumberProps {
  number: number;
  style?: StyleProp<ViewStyle>;
}

/** How many things wait behind a row. */
export const InfoNumber = ({ number, style }: InfoNumberProps) => (
  <View style={[styles.badge, style]}>
    <Text allowFontScaling={false} style={AppTheme.titleExtraSmallWhite}>
      {deviceNumber.format(number)}
    </Text>
  </View>
);

const SIZE = 23;

const styles = StyleSheet.create({
  // Long numbers widen it.
  badge: {
    minWidth: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    paddingHorizontal: 3,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.red,
  },
});
