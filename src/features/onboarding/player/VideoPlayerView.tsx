import { useVideoPlayer, VideoView } from 'expo-video';
import { useEffect, useRef, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { Spinner } from '@/components/feedback/Spinner';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { AppTheme, colors, iconSize } from '@/components/theme';
import { t } from '@/i18n';
import { MinimizedVideoControls, type MinimizedWindowProps } from './MinimizedVideoControls';
import { useDevicePlayback } from './useDevicePlayback';
import type { Video } from './videoContext';

interface VideoPlayerViewProps extends Video, MinimizedWindowProps {
  autoPlay: boolean;
  minimized: boolean;
}

/** A video element's `HAVE_FUTURE_DATA`. */
const CAN_PLAY = 3;

/** One video: the platform's controls while it is large, ours while it is small. */
export function VideoPlayerView({ uri, poster, autoPlay, minimized, ...window }: VideoPlayerViewProps) {
  const player = useVideoPlayer(uri);
  const view = useRef<VideoView>(null);
  useDevicePlayback(view, minimized);

  const [load, setLoad] = useState<'loading' | 'ready' | 'failed'>('loading');
  const [isPlaying, setPlaying] = useState(false);
  const hasEnded = useRef(false);
  useEffect(() => {
    const follow = ({ status }: { status: string }) => {
      if (status === 'error') setLoad('failed');
      if (status === 'readyToPlay') setLoad('ready');
    };
    const subscriptions = [
      player.addListener('statusChange', follow),
      player.addListener('playToEnd', () => (hasEnded.current = true)),
      player.addListener('playingChange', (change) => {
        if (change.isPlaying) hasEnded.current = false;
        setPlaying(change.isPlaying);
      }),
    ];
    follow(player);
    // A browser starts loading while React still renders, and may have answered before anybody listened.
    const element: { error?: unknown; readyState?: number } | undefined = view.current?.nativeRef.current;
    if (element?.error) follow({ status: 'error' });
    else if ((element?.readyState ?? 0) >= CAN_PLAY) follow({ status: 'readyToPlay' });
    return () => subscriptions.forEach((subscription) => subscription.remove());
  }, [player]);
  useEffect(() => {
    if (autoPlay && load === 'ready') player.play();
  }, [autoPlay, load, player]);

  const play = () => {
    if (load !== 'ready') return;
    if (hasEnded.current) player.replay();
    player.play();
  };
  return (
    <>
      <VideoView
        ref={view}
        player={player}
        playsInline
        contentFit="contain"
        // Android's default surface cannot be faded or rounded.
        surfaceType="textureView"
        nativeControls={!minimized && load === 'ready'}
        fullscreenOptions={{ enable: true }}
        style={styles.video}
      />
      {load !== 'ready' && <Cover poster={poster} failed={load === 'failed'} />}
      {minimized && (
        <MinimizedVideoControls {...window} isPlaying={isPlaying} onPlay={play} onPause={() => player.pause()} />
      )}
    </>
  );
}

const Cover = ({ poster, failed }: { poster?: string; failed: boolean }) => (
  <View pointerEvents="none" style={[StyleSheet.absoluteFill, AppTheme.alignCenter, styles.cover]}>
    {!!poster && (
      <Image source={{ uri: poster }} resizeMode="contain" style={[StyleSheet.absoluteFill, styles.poster]} />
    )}
    {failed ? (
      <View role="alert" accessibilityLabel={t('errors:recording_playback_failed')} style={styles.failure}>
        <Icon svgId={SvgIds.info} size={iconSize('xl')} tint={colors.red} />
      </View>
    ) : (
      <Spinner size="large" color={colors.white} />
    )}
  </View>
);

const styles = StyleSheet.create({
  video: { width: '100%', height: '100%' },
  cover: { backgroundColor: colors.black },
  poster: { opacity: 0.7 },
  failure: { borderRadius: iconSize('xl'), backgroundColor: colors.white },
});
