import { Platform, StyleSheet, View } from 'react-native';
import { MediaItem } from '@/components/media/MediaItem';
import { GradientScrollView } from '@/components/scrolling/GradientScrollView';
import { spacing } from '@/components/theme';
import type { ChatPicture } from '@/domain/records/chat';

interface MediaCarouselProps {
  media: ChatPicture[];
  loading?: boolean;
  error?: boolean;
  /** The ground that the ends fade into. */
  color: string;
}

/** The pictures of one message. */
export function MediaCarousel({ media, loading, error, color }: MediaCarouselProps) {
  const items = media.map((item, index) => <MediaItem key={index} media={item} loading={loading} error={error} />);
  if (Platform.OS !== 'ios') return <View style={[styles.row, styles.wrapping]}>{items}</View>;
  return (
    <GradientScrollView
      color={color}
      scrollViewProps={{ horizontal: true, scrollEnabled: media.length > 1, contentContainerStyle: styles.row }}
    >
      {items}
    </GradientScrollView>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: spacing('sm') },
  wrapping: { flexWrap: 'wrap' },
});
