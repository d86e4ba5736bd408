import { type Ref, useEffect, useImperativeHandle, useMemo, useRef, useState } from 'react';
import { Keyboard, type LayoutChangeEvent, Platform, Pressable, StyleSheet, View } from 'react-native';
import { AndroidSoftInputModes, KeyboardController, KeyboardEvents } from 'react-native-keyboard-controller';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';
import { DialogView } from '@/components/dialogs/DialogView';
import { ModalCloseButton } from '@/components/buttons/IconButton';
import { Portal } from '@/components/hosts/Portal';
import { AppTheme, colors, MAX_CENTER_MODAL_WIDTH, spacing } from '@/components/theme';
import { useBackPress } from '@/components/hooks/useBackPress';
import { useDimensions } from '@/components/theme/useDimensions';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { Z_INDEX } from '@/domain/constants';
import { EmailSignIn, type EmailSignInProps } from './EmailSignIn';

interface EmailSignInModalProps extends Omit<EmailSignInProps, 'onClose'> {
  ref?: Ref<ModalHandle>;
}

const EDGE = spacing('xl');
const easing = Easing.out(Easing.exp);

/** How far a sheet in the middle of the window moves up so that its lower edge stays clear of the keyboard. */
function calcCenteredLift(windowHeight: number, sheetHeight: number, keyboard: number): number {
  'worklet';
  return Math.max(0, windowHeight / 2 + sheetHeight / 2 + EDGE - (windowHeight - keyboard));
}

/** A sheet at the bottom, or in the middle of a wide screen, that stays clear of the keyboard. */
export function EmailSignInModal({ ref, ...form }: EmailSignInModalProps) {
  const { width, height: windowHeight } = useDimensions();
  const isWide = width > MAX_CENTER_MODAL_WIDTH + 2 * EDGE;
  const { bottom } = useSafeAreaInsets();
  const { visible, open, close, visibility, keyboard } = useSheet();
  useImperativeHandle(ref, () => ({ open, close }), [open, close]);
  useBackPress(visible, close);

  const sheetHeight = useSharedValue(0);
  const measure = ({ nativeEvent }: LayoutChangeEvent) => {
    const { height } = nativeEvent.layout;
    if (Math.abs(height - sheetHeight.get()) > 10) sheetHeight.set(withTiming(height));
  };
  const fade = useAnimatedStyle(() => ({ opacity: visibility.get() }));
  const slide = useAnimatedStyle(() => ({ transform: [{ translateY: (1 - visibility.get()) * windowHeight }] }));
  const lift = useAnimatedStyle(() => {
    const lifted = calcCenteredLift(windowHeight, sheetHeight.get(), keyboard.get());
    return {
      transform: [{ translateY: withTiming(isWide ? -lifted : 0, { easing: Easing.out(Easing.circle) }) }],
    };
  });
  const allowance = useAnimatedStyle(() => ({ height: isWide ? 0 : Math.max(keyboard.get() - bottom, 0) }));

  return (
    <Portal>
      <DialogView active={visible} onRequestClose={close} style={styles.layer}>
        <Animated.View style={[StyleSheet.absoluteFill, isWide ? styles.lightShade : styles.shade, fade]}>
          <Pressable accessible={false} onPress={close} style={AppTheme.flex} />
        </Animated.View>
        <Animated.View pointerEvents="box-none" style={[AppTheme.flex, isWide ? styles.middle : styles.bottom, slide]}>
          <Animated.View
            onLayout={measure}
            style={isWide ? [AppTheme.innerModal, styles.box, lift] : [AppTheme.modalTop, { paddingBottom: bottom }]}
          >
            <View style={isWide ? styles.wideContent : styles.content}>
              <EmailSignIn {...form} active={visible} onClose={close} />
              <ModalCloseButton onPress={close} style={styles.close} />
            </View>
            <Animated.View style={allowance} />
          </Animated.View>
        </Animated.View>
      </DialogView>
    </Portal>
  );
}

/** Whether the sheet shows, how far it has come (0 to 1) and the room that the keyboard takes. */
function useSheet() {
  const [visible, setVisible] = useState(false);
  const isOpen = useRef(false);
  const visibility = useSharedValue(0);
  const keyboard = useSharedValue(0);

  const handle = useMemo<ModalHandle>(
    () => ({
      open: () => {
        isOpen.current = true;
        setVisible(true);
        visibility.set(withTiming(1, { duration: 300, easing }));
      },
      close: () => {
        isOpen.current = false;
        Keyboard.dismiss();
        keyboard.set(withTiming(0, { duration: 300 }));
        const hide = () => setVisible(isOpen.current);
        visibility.set(
          withTiming(0, { duration: 400 }, (finished) => {
            if (finished) scheduleOnRN(hide);
          }),
        );
      },
    }),
    [visibility, keyboard],
  );

  useEffect(() => {
    if (!visible) return;
    const show = KeyboardEvents.addListener('keyboardWillShow', ({ height, duration }) =>
      keyboard.set(withTiming(height, { duration, easing })),
    );
    // While the sheet is open the room stays: the keyboard only goes from one field to the next.
    const hide = KeyboardEvents.addListener('keyboardWillHide', ({ duration }) => {
      if (!isOpen.current) keyboard.set(withTiming(0, { duration }));
    });
    if (Platform.OS === 'android') {
      KeyboardController.setInputMode(AndroidSoftInputModes.SOFT_INPUT_ADJUST_RESIZE);
    }
    return () => {
      show.remove();
      hide.remove();
      if (Platform.OS === 'android') KeyboardController.setDefaultMode();
    };
  }, [visible, keyboard]);

  return { visible, visibility, keyboard, ...handle };
}

const styles = StyleSheet.create({
  layer: { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0, zIndex: Z_INDEX.modal },
  shade: { backgroundColor: 'rgba(0, 0, 0, 0.5)' },
  lightShade: { backgroundColor: 'rgba(0, 0, 0, 0.2)' },
  bottom: { justifyContent: 'flex-end' },
  middle: { alignItems: 'center', justifyContent: 'center' },
  box: { width: '100%', maxWidth: MAX_CENTER_MODAL_WIDTH, backgroundColor: colors.white },
  content: { padding: spacing('lg'), paddingTop: spacing('xl') },
  wideContent: { padding: spacing('xl') },
  close: { position: 'absolute', top: spacing('md'), end: spacing('md') },
});
