import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { Easing, interpolate, type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { useTimingTransition } from '@/components/motion/animations';
import { pageInView } from '@/components/scrolling/pager';
import { Text } from '@/components/text/Text';
import { AppTheme, colors, spacing } from '@/components/theme';
import { isRTL } from '@/components/theme/direction';
import { t } from '@/i18n';
import { RECORDER_HEIGHT } from './AudioRecordingTrack';
import type { HoldEvent, HoldState } from './holdToRecord';
import { CANCEL_DIST } from './recordingDrag';
import { START_DELAY } from './useVoiceRecording';

interface RecordingPanelProps {
  state: HoldState;
  onEvent: (event: HoldEvent) => void;
  panX: SharedValue<number>;
  /** The track. */
  children: ReactNode;
}

const appearing = { duration: START_DELAY, easing: Easing.out(Easing.quad) };

/** Rises over the composer while a voice message is recorded. */
export function RecordingPanel({ state, onEvent, panX, children }: RecordingPanelProps) {
  const { phase, locked } = state;
  const isShown = phase !== 'idle' && phase !== 'asking';
  const shown = useTimingTransition(isShown, appearing);
  const rise = useAnimatedStyle(() => ({ opacity: shown.get(), transform: [{ translateY: 20 * (1 - shown.get()) }] }));
  return (
    <Animated.View {...pageInView(isShown)} pointerEvents={isShown ? 'auto' : 'none'} style={[styles.panel, rise]}>
      <View style={[styles.track, !locked && styles.besideLock]}>{children}</View>
      {locked ? <LockedToolbar sound={state.sound} onEvent={onEvent} /> : <DragHints panX={panX} />}
    </Animated.View>
  );
}

const LockedToolbar = ({ sound, onEvent }: Pick<HoldState, 'sound'> & Pick<RecordingPanelProps, 'onEvent'>) => (
  <View style={[AppTheme.rowBetween, styles.line]}>
    <Icon svgId={SvgIds.trashFilled} size={TRASH} tint={colors.empty} withHitSlop onPress={() => onEvent('discard')} />
    {sound !== 'finished' && (
      <Icon
        svgId={sound === 'running' ? SvgIds.pauseCircle : SvgIds.mic}
        accessibilityLabel={t(sound === 'running' ? 'common:pause' : 'chatMessaging:record')}
        size={35}
        tint={colors.red}
        withHitSlop
        onPress={() => onEvent('toggle')}
      />
    )}
    <View style={styles.counterweight} />
  </View>
);

function DragHints({ panX }: Pick<RecordingPanelProps, 'panX'>) {
  const follow = useAnimatedStyle(() => ({ transform: [{ translateX: Math.min(panX.get(), 0) * (isRTL ? -1 : 1) }] }));
  const grow = useAnimatedStyle(() => ({
    transform: [{ scale: interpolate(panX.get(), [-0.75 * CANCEL_DIST, 0], [1, 0], 'clamp') }],
  }));
  const vanish = useAnimatedStyle(() => ({
    opacity: interpolate(panX.get(), [-10, 0], [0, 1], 'clamp'),
    transform: [{ scale: interpolate(panX.get(), [-20, 0], [0, 1], 'clamp') }],
  }));
  return (
    <View style={[AppTheme.row, styles.line, styles.hints]}>
      <Animated.View style={[AppTheme.row, styles.hint, follow]}>
        <Animated.View style={grow}>
          <Icon svgId={SvgIds.trashFilled} size={TRASH} tint={colors.red} />
        </Animated.View>
        <Icon svgId={isRTL ? SvgIds.arrowRight : SvgIds.arrowLeft} tint={colors.empty} />
        <Text style={AppTheme.textMeta}>{t('chatMessaging:swipe_to_cancel')}</Text>
      </Animated.View>
      <Animated.View style={[styles.lockBar, vanish]}>
        <Icon svgId={SvgIds.lock} tint={colors.empty} />
        <Icon svgId={SvgIds.arrowUp} tint={colors.empty} />
      </Animated.View>
    </View>
  );
}

const BUTTON = AppTheme.chatSendButton.height;
const TRASH = 22;

const styles = StyleSheet.create({
  panel: {
    ...AppTheme.shadowAbove,
    position: 'absolute',
    start: 0,
    end: 0,
    bottom: 0,
    paddingHorizontal: spacing('md'),
    paddingBottom: spacing('sm'),
    backgroundColor: colors.white,
  },
  track: { marginVertical: spacing('lg') },
  besideLock: { marginEnd: BUTTON + spacing('md') },
  line: { height: BUTTON },
  counterweight: { width: TRASH },
  hints: { justifyContent: 'flex-end' },
  hint: { gap: spacing('xs'), marginEnd: BUTTON + spacing('xl') },
  lockBar: {
    position: 'absolute',
    end: 0,
    bottom: 0,
    alignItems: 'center',
    gap: spacing('xs'),
    width: BUTTON,
    height: BUTTON + spacing('lg') + RECORDER_HEIGHT,
    paddingTop: spacing('md'),
    borderRadius: BUTTON / 2,
    backgroundColor: colors.lightGrey,
  },
});
