import { createContext, type ReactNode, use, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { AccessibilityInfo, Platform, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Z_INDEX } from '@/domain/constants';
import { MotionView } from '../motion/MotionView';
import { Text } from '../text/Text';
import { AppTheme, colors, spacing } from '../theme';
import { TopLayer } from '../hosts/TopLayer';

type Position = 'top' | 'bottom';

export interface ToastControl {
  /** Shows a text for three seconds, in place of the one that is there. */
  show: (text: string, position?: Position) => void;
}

const SHOWN_FOR = 3000;

export const ToastContext = createContext<ToastControl>({ show: () => {} });

export const useToast = (): ToastControl => use(ToastContext);

/** Draws the toasts of its children over them. */
export function ToastProvider({ children }: { children: ReactNode }) {
  const [toast, setToast] = useState<Required<ToastProps>>({ text: '', visible: false, position: 'top' });
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const show = useCallback((text: string, position: Position = 'top') => {
    setToast({ text, visible: true, position });
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setToast((current) => ({ ...current, text: '', visible: false })), SHOWN_FOR);
    if (Platform.OS === 'ios') AccessibilityInfo.announceForAccessibility(text);
  }, []);
  const control = useMemo(() => ({ show }), [show]);

  return (
    <ToastContext value={control}>
      {children}
      <TopLayer>
        <View aria-live="polite" pointerEvents="none" style={[StyleSheet.absoluteFill, styles.layer]}>
          <Toast {...toast} />
        </View>
      </TopLayer>
    </ToastContext>
  );
}

interface ToastProps {
  text: string;
  visible: boolean;
  position?: Position;
}

export function Toast({ text, visible, position = 'top' }: ToastProps) {
  const insets = useSafeAreaInsets();
  if (!visible) return null;
  return (
    <View pointerEvents="none" style={[styles.place, { [position]: insets[position] + spacing('lg') }]}>
      <MotionView style={[AppTheme.shadowDark, styles.box, appearing]}>
        <Text style={[AppTheme.title, AppTheme.centerText]}>{text}</Text>
      </MotionView>
    </View>
  );
}

const appearing = { animationName: { from: { opacity: 0 } }, animationDuration: 200 };

const styles = StyleSheet.create({
  layer: { zIndex: Z_INDEX.alert },
  place: { position: 'absolute', start: 0, end: 0, alignItems: 'center', paddingHorizontal: spacing('lg') },
  box: {
    maxWidth: 560,
    paddingHorizontal: spacing('lg'),
    paddingVertical: spacing('sm'),
    borderRadius: 20,
    backgroundColor: colors.white,
  },
});
