import { Platform, StyleSheet } from 'react-native';
import Swipeable from 'react-native-gesture-handler/ReanimatedSwipeable';
import Animated, { type SharedValue, SlideOutLeft, useAnimatedStyle } from 'react-native-reanimated';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, colors } from '@/components/theme';
import { t } from '@/i18n';
import type { ClearableProps } from './clearableProps';

const ACTION_BUTTON_WIDTH = 80;

/** A row that a swipe to either side offers to clear. */
export const Clearable = ({ onClear, children }: ClearableProps) => (
  <Animated.View exiting={Platform.OS === 'ios' ? SlideOutLeft : undefined}>
    <Swipeable
      friction={2}
      rightThreshold={40}
      enableTrackpadTwoFingerGesture
      // On Android the hidden actions of the right side lie over those of the left, and take their presses.
      renderLeftActions={
        Platform.OS === 'android'
          ? undefined
          : (_, drag) => <ClearAction drag={drag} offset={-ACTION_BUTTON_WIDTH} onPress={onClear} />
      }
      renderRightActions={(_, drag) => <ClearAction drag={drag} offset={ACTION_BUTTON_WIDTH} onPress={onClear} />}
    >
      {children}
    </Swipeable>
  </Animated.View>
);

function ClearAction({ drag, offset, onPress }: { drag: SharedValue<number>; offset: number; onPress: () => void }) {
  const slide = useAnimatedStyle(() => ({ transform: [{ translateX: drag.get() + offset }] }));
  return (
    <Animated.View style={slide}>
      <PressSurface onPress={onPress} style={styles.action}>
        <Text style={AppTheme.subtitleWhite}>{t('common:clear')}</Text>
      </PressSurface>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  action: { ...AppTheme.alignCenter, flex: 1, width: ACTION_BUTTON_WIDTH, backgroundColor: colors.red },
});
