import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { MotionView } from '@/components/motion/MotionView';
import { useFade } from '@/components/motion/useFade';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';

export interface ToolTipHandle {
  show: () => void;
}

interface ToolTipProps extends ViewProps {
  text: string;
  ref?: Ref<ToolTipHandle>;
}

const FADE = { fadeIn: 200, fadeOut: 150 };
const HOLD = 1500;

/** Says something for a moment, in a bubble on the corner of its children. */
export function ToolTip({ text, ref, children, ...view }: ToolTipProps) {
  const [visible, setVisible] = useState(false);
  const { drawn, fadeStyle } = useFade(visible, FADE);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  useImperativeHandle(ref, () => ({
    show() {
      setVisible(true);
      clearTimeout(timer.current);
      timer.current = setTimeout(() => setVisible(false), FADE.fadeIn + HOLD);
    },
  }));

  return (
    <View {...view}>
      {children}
      <View aria-live="polite" pointerEvents="none" style={styles.corner}>
        {drawn && (
          <MotionView style={[AppTheme.shadow, styles.bubble, rising, fadeStyle]}>
            <Text style={AppTheme.subtitleWhite}>{text}</Text>
          </MotionView>
        )}
      </View>
    </View>
  );
}

const rising = { animationName: { from: { transform: [{ translateY: 10 }] } }, animationDuration: FADE.fadeIn };

const styles = StyleSheet.create({
  // Further out it would leave a phone's screen.
  corner: { position: 'absolute', top: -spacing('xl'), end: -spacing('sm') },
  bubble: {
    paddingHorizontal: spacing('md'),
    paddingVertical: spacing('sm'),
    borderRadius: spacing('sm'),
    backgroundColor: colors.darkGrey,
  },
});
