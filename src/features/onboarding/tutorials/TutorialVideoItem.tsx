import { Image, PixelRatio, StyleSheet, View } from 'react-native';
import { AnimatedCheck } from '@/components/animations/AnimatedCheck';
import { PressSurface } from '@/components/surfaces/PressSurface';
import { Text } from '@/components/text/Text';
import { AppTheme, BORDER_RADIUS, iconSize, spacing } from '@/components/theme';
import { t } from '@/i18n';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { useVideo } from '../player/videoContext';
import { walkthroughUrl } from '../walkthroughs';
import type { TutorialVideo } from './tutorialVideos';

interface TutorialVideoItemProps {
  video: TutorialVideo;
  /** Called once the video has started. */
  onPress: (video: TutorialVideo) => void;
  width: number | '100%';
  viewed: boolean;
  gridGap: number;
  placement: string;
}

const MAX_TUTORIAL_VIDEO_WIDTH = 600;
const POSTER_WIDTH = Math.round(MAX_TUTORIAL_VIDEO_WIDTH * PixelRatio.get());

/** A video's poster, which starts it. */
export function TutorialVideoItem({ video, onPress, width, viewed, gridGap, placement }: TutorialVideoItemProps) {
  const { startVideo } = useVideo();
  const poster = walkthroughUrl(`${video.file}.png?w=${POSTER_WIDTH}`);
  const start = () => {
    void logFirebaseEvent(`${video.eventId}-${placement}`);
    startVideo({ uri: walkthroughUrl(`${video.file}.mp4`), poster });
    onPress(video);
  };
  return (
    <View style={{ width, maxWidth: MAX_TUTORIAL_VIDEO_WIDTH, padding: gridGap }}>
      <PressSurface
        accessibilityLabel={viewed ? `${video.title}, ${t('common:done')}` : video.title}
        onPress={start}
        pressedStyle={styles.pressed}
        style={styles.tile}
      >
        {/* Covered by the poster, unless that is missing or still on its way. */}
        <Text style={[AppTheme.titleSmall, AppTheme.centerText, styles.title]}>{video.title}</Text>
        <Image source={{ uri: poster }} style={[StyleSheet.absoluteFill, styles.poster]} />
        {viewed && <AnimatedCheck color="white" size={iconSize('xl')} style={styles.check} />}
      </PressSurface>
    </View>
  );
}

const styles = StyleSheet.create({
  tile: {
    aspectRatio: 16 / 9,
    borderRadius: BORDER_RADIUS,
    backgroundColor: 'rgba(0,0,0,0.3)',
    justifyContent: 'center',
  },
  title: { padding: spacing('md') },
  poster: { borderRadius: BORDER_RADIUS },
  pressed: { opacity: 0.8 },
  check: { position: 'absolute', top: spacing('sm'), end: spacing('sm') },
});
