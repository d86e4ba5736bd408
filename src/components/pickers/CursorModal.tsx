import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { interpolate, useAnimatedStyle } from 'react-native-reanimated';
import { useTimingTransition } from '../motion/animations';
import { useCursorPosition } from './cursorPosition';
import { menuPlace } from './menuPlace';
import { RNModal } from '../dialogs/RNModal';
import { ScrollView } from '../scrolling/ScrollView';
import { AppTheme, BORDER_RADIUS, colors } from '../theme';
import { useDimensions } from '../theme/useDimensions';

interface CursorModalProps {
  visible: boolean;
  onRequestClose?: () => void;
  headerComponent?: () => ReactNode;
  children?: ReactNode;
}

const FADE = 180;

/** A small menu that opens at the mouse pointer. */
export function CursorModal({ visible, onRequestClose, headerComponent, children }: CursorModalProps) {
  const window = useDimensions();
  const { getCursorPosition } = useCursorPosition();
  const [origin, setOrigin] = useState(() => ({ ...getCursorPosition(), visible }));
  // It stays where it opened, also while it closes.
  if (visible !== origin.visible) setOrigin(visible ? { ...getCursorPosition(), visible } : { ...origin, visible });

  const opened = useTimingTransition(visible, { duration: FADE });
  const rise = useAnimatedStyle(() => ({ transform: [{ translateY: interpolate(opened.get(), [0, 1], [20, 0]) }] }));
  return (
    <RNModal
      visible={visible}
      role="menu"
      onRequestClose={onRequestClose}
      onBackdropPress={onRequestClose}
      swipeDirection={null}
      animationIn={FADE}
      animationOut={FADE * 0.7}
    >
      <View pointerEvents="box-none" style={styles.window}>
        <Animated.View style={[AppTheme.shadowDark, styles.panel, menuPlace(origin, window), rise]}>
          {headerComponent?.()}
          <ScrollView bounces={false} style={styles.body} contentContainerStyle={styles.content}>
            {children}
          </ScrollView>
        </Animated.View>
      </View>
    </RNModal>
  );
}

const styles = StyleSheet.create({
  window: { flex: 1, alignItems: 'center' },
  panel: {
    position: 'absolute',
    overflow: 'hidden',
    borderRadius: BORDER_RADIUS,
    backgroundColor: colors.white,
  },
  body: { flexGrow: 0, flexShrink: 1 },
  content: { paddingVertical: 6 },
});
