import { type ReactNode, useState } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated from 'react-native-reanimated';
import { useBackPress } from '@/components/hooks/useBackPress';
import { ModalLayer } from '@/components/hosts/ModalLayer';
import { TipsHost } from '@/components/hosts/TipsHost';
import { TopLayer } from '@/components/hosts/TopLayer';
import { MotionView } from '@/components/motion/MotionView';
import { useFade } from '@/components/motion/useFade';
import { AppTheme, colors } from '@/components/theme';
import { onInk } from '@/components/theme/surface';
import { Z_INDEX } from '@/domain/constants';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import { isTipCompleted } from '@/store/selectors';
import { TipGroups, Tips } from '@/store/tips';
import { usePlayerFrame } from './usePlayerFrame';
import { VideoHeader } from './VideoHeader';
import { VideoPlayerView } from './VideoPlayerView';
import type { Video } from './videoContext';

interface VideoPlayerProps {
  /** Null while closed. */
  video: Video | null;
  onClose: () => void;
}

/** Fills the window, or floats over the app while the user goes on working. */
export function VideoPlayer({ video, onClose }: VideoPlayerProps) {
  const { drawn, fadeStyle } = useFade(video !== null, { fadeIn: 300 });
  const [minimized, setMinimized] = useState(false);
  if (minimized && !drawn) setMinimized(false);
  useBackPress(video !== null, onClose);
  if (!drawn) return null;
  return (
    <Layer isOpen={video !== null} minimized={minimized}>
      <MotionView
        {...onInk}
        {...byEscape(onClose)}
        role="dialog"
        aria-label={t('common:video_player')}
        pointerEvents={video ? 'box-none' : 'none'}
        style={[StyleSheet.absoluteFill, fadeStyle]}
      >
        <Frame {...{ video, onClose, minimized, setMinimized }} />
      </MotionView>
    </Layer>
  );
}

/** A large video lies over the dialog that started it and takes the keys from it; a small one stays under dialogs. */
const Layer = ({ isOpen, minimized, children }: { isOpen: boolean; minimized: boolean; children: ReactNode }) => (
  <TopLayer>
    <ModalLayer active={isOpen && !minimized}>
      <View pointerEvents="box-none" style={[StyleSheet.absoluteFill, styles.layer, !minimized && styles.overDialogs]}>
        <TipsHost>{children}</TipsHost>
      </View>
    </ModalLayer>
  </TopLayer>
);

interface FrameProps extends VideoPlayerProps {
  minimized: boolean;
  setMinimized: (minimized: boolean) => void;
}

function Frame({ video, onClose, minimized, setMinimized }: FrameProps) {
  const { drag, wasDragged, frameStyle, boxStyle, fullOnlyStyle } = usePlayerFrame(minimized);
  // The first video waits until its tip has been read.
  const autoPlay = useAppSelector(
    (state) => state.tips.disabled || isTipCompleted(state, TipGroups.VIDEO, Tips.VIDEO_MINIMIZE),
  );
  return (
    <>
      <Animated.View pointerEvents="none" style={[StyleSheet.absoluteFill, styles.backdrop, fullOnlyStyle]} />
      <GestureDetector gesture={drag}>
        <Animated.View style={[styles.frame, frameStyle]}>
          {!minimized && (
            <Animated.View pointerEvents="box-none" style={[styles.header, fullOnlyStyle]}>
              <VideoHeader uri={video?.uri} onRequestClose={onClose} onMinimizePressed={() => setMinimized(true)} />
            </Animated.View>
          )}
          <Animated.View style={[styles.box, boxStyle]}>
            {video && (
              <VideoPlayerView
                key={video.uri}
                {...video}
                autoPlay={autoPlay}
                minimized={minimized}
                wasDragged={wasDragged}
                onClose={onClose}
                onExpand={() => setMinimized(false)}
              />
            )}
          </Animated.View>
        </Animated.View>
      </GestureDetector>
    </>
  );
}

/** No dialog of the kit: one would keep the keyboard from the browser's own controls, and from the app behind. */
const byEscape = (close: () => void): object =>
  Platform.OS === 'web' ? { onKeyDown: ({ key }: { key: string }) => key === 'Escape' && close() } : {};

const styles = StyleSheet.create({
  layer: { overflow: 'hidden' },
  overDialogs: { zIndex: Z_INDEX.modal + 1 },
  backdrop: { backgroundColor: colors.black },
  frame: {
    ...AppTheme.shadowDarkWide,
    position: 'absolute',
    bottom: 0,
    end: 0,
    justifyContent: 'center',
    backgroundColor: colors.black,
  },
  header: { position: 'absolute', top: 0, start: 0, end: 0, zIndex: 1 },
  box: { overflow: 'hidden' },
});
