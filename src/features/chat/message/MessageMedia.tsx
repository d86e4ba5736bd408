import { Pressable, StyleSheet, View } from 'react-native';
import { Spinner } from '@/components/feedback/Spinner';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { MEDIA_ITEM_SIZE } from '@/components/media/MediaItem';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { AppTheme, colors, spacing } from '@/components/theme';
import { useVideo } from '@/features/onboarding/views';
import { t } from '@/i18n';
import { currentAddress } from '@/services/files/currentAddress';
import type { ShownMessage } from '../conversation/chatComponentProps';
import { AudioRecordingTrack } from '../voice/AudioRecordingTrack';
import { MediaCarousel } from './MediaCarousel';

export const mediaOf = ({ messageMedia }: ShownMessage) => [messageMedia ?? []].flat();

/** The pictures, the video or the recording of a message. A touch on them never opens the message's options. */
export const MessageMedia = ({ message }: { message: ShownMessage }) => (
  <Pressable
    accessible={false}
    tabIndex={-1}
    onPress={keep}
    style={[styles.block, message.messageType === 'audio' && styles.recording]}
  >
    <Content message={message} />
  </Pressable>
);

function keep(): void {}

function Content({ message }: { message: ShownMessage }) {
  const { messageType, pending, isFailed, isAnnouncement } = message;
  const media = mediaOf(message);
  const [first] = media;
  if (messageType === 'video') return <VideoTile uri={first?.uri} pending={pending} isFailed={isFailed} />;
  if (messageType === 'audio')
    return first?.type === 'audio' && <AudioRecordingTrack key={first.uri} recordingData={first} />;
  return (
    <MediaCarousel
      media={media.filter((item) => item.type !== 'audio')}
      loading={pending}
      error={isFailed}
      color={isAnnouncement ? colors.lightYellow : colors.white}
    />
  );
}

function VideoTile({ uri, pending, isFailed }: { uri?: string } & Pick<ShownMessage, 'pending' | 'isFailed'>) {
  const { startVideo } = useVideo();
  return (
    <QuietSurface
      aria-label={t('chatMessaging:play_video')}
      onPress={() => uri && startVideo({ uri: currentAddress(uri) })}
      style={styles.tile}
    >
      {!pending && <Icon svgId={SvgIds.playCircle} size={40} tint={colors.empty} />}
      {pending && <View style={[StyleSheet.absoluteFill, styles.veil]} />}
      {pending && !isFailed && <Spinner size="large" color={colors.darkGrey} />}
    </QuietSurface>
  );
}

const styles = StyleSheet.create({
  block: { alignSelf: 'flex-start', maxWidth: '100%', marginTop: spacing('xs') },
  recording: { width: 260 },
  tile: {
    ...AppTheme.alignCenter,
    ...MEDIA_ITEM_SIZE,
    overflow: 'hidden',
    borderRadius: 10,
    backgroundColor: colors.lightGrey,
  },
  veil: { backgroundColor: colors.lightGreyUnderlay, opacity: 0.5 },
});
