import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Z_INDEX } from '@/domain/constants';
import type { DialogViewProps } from './dialogViewProps';
import { ModalWindow } from './ModalWindow';
import { MotionView } from '../motion/MotionView';
import { SwipeDown } from './SwipeDown';
import { colors } from '../theme';
import { useFade } from '../motion/useFade';
import { useShadePress } from './useShadePress';

interface WindowSettings extends Pick<DialogViewProps, 'role' | 'label' | 'onLeave'> {
  /** How long it fades in and out, in milliseconds. */
  animationIn?: number;
  animationOut?: number;
  /** A swipe down closes unless null. */
  swipeDirection?: 'down' | null;
  backdropOpacity?: number;
  onBackdropPress?: () => void;
  /** Called once it has faded out. */
  onDismiss?: () => void;
  /** The window's own style, its level among the app's layers included. */
  style?: StyleProp<ViewStyle>;
}

export interface RNModalProps extends WindowSettings {
  visible?: boolean;
  /** The back button, the Escape key or a swipe ask to close. */
  onRequestClose?: () => void;
  /** Called once the modal is hidden. */
  onClose?: () => void;
  /** Settings that the properties beside it replace. */
  modalProps?: WindowSettings;
  children?: ReactNode;
}

/** A window above the app that fades in over a dimmed backdrop. Its content lives while it can be seen. */
export function RNModal({ visible = false, onRequestClose, onClose, modalProps, children, ...settings }: RNModalProps) {
  const {
    role,
    label,
    onLeave,
    onDismiss,
    style,
    backdropOpacity: opacity,
    ...look
  } = { ...defaults, ...modalProps, ...settings };
  const { drawn, fadeStyle } = useFade(visible, {
    fadeIn: look.animationIn,
    fadeOut: look.animationOut,
    onGone: () => {
      onClose?.();
      onDismiss?.();
    },
  });
  if (!drawn) return null;
  return (
    <ModalWindow
      active={visible}
      role={role}
      label={label}
      onRequestClose={onRequestClose}
      onLeave={onLeave}
      style={[styles.window, style]}
    >
      <MotionView pointerEvents="box-none" style={[StyleSheet.absoluteFill, fadeStyle]}>
        <Backdrop
          onPress={look.onBackdropPress}
          style={visible ? { backgroundColor: colors.black, opacity } : undefined}
        />
        <SwipeDown enabled={look.swipeDirection === 'down'} onSwipe={onRequestClose}>
          {children}
        </SwipeDown>
      </MotionView>
    </ModalWindow>
  );
}

const Backdrop = ({ onPress, style }: { onPress?: () => void; style?: ViewStyle }) => (
  <Pressable
    accessible={false}
    tabIndex={-1}
    onPress={useShadePress(onPress)}
    style={[StyleSheet.absoluteFill, styles.backdrop, style]}
  />
);

const defaults = {
  swipeDirection: 'down',
  backdropOpacity: 0.2,
  animationIn: 200,
  animationOut: 200,
} as const satisfies WindowSettings;

const styles = StyleSheet.create({
  window: { position: 'absolute', top: 0, bottom: 0, start: 0, end: 0, zIndex: Z_INDEX.modal },
  backdrop: { cursor: 'auto' },
});
