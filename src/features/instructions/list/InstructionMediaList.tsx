import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { IconButton } from '@/components/buttons/IconButton';
import { Spinner } from '@/components/feedback/Spinner';
import { SvgIds } from '@/components/icons/Icon';
import { MediaItem } from '@/components/media/MediaItem';
import { GradientScrollView } from '@/components/scrolling/GradientScrollView';
import { AppTheme, colors, iconSize, spacing } from '@/components/theme';
import type { Instruction, InstructionMedia } from '@/domain/records/instruction';
import { t } from '@/i18n';
import { getMediaList } from '../instruction';

interface InstructionMediaListProps {
  media: Instruction['media'];
  /** Still being uploaded; they stand first. */
  loadingMedia?: readonly InstructionMedia[];
  onDelete?: (image: InstructionMedia) => void;
  style?: StyleProp<ViewStyle>;
}

/** The strip of an instruction's images. */
export function InstructionMediaList({ media, loadingMedia = [], onDelete, style }: InstructionMediaListProps) {
  const finished = getMediaList(media);
  if (finished.length + loadingMedia.length === 0) return null;
  return (
    <GradientScrollView color={colors.bg} containerStyle={style} scrollViewProps={strip}>
      {loadingMedia.map((image) => (
        <View key={`loading-${image.id}`}>
          <MediaItem media={image} />
          <View style={[AppTheme.avatar, styles.corner, styles.badge]}>
            <Spinner size={iconSize('xs')} color={colors.white} />
          </View>
        </View>
      ))}
      {finished.map((image) => (
        <View key={image.id}>
          <MediaItem media={image} />
          {onDelete && (
            <View style={styles.corner}>
              <IconButton
                lightStyle
                icon={SvgIds.close}
                size={iconSize('xxs')}
                iconTint={colors.textMeta}
                accessibilityLabel={t('translation:delete_media_title')}
                onPress={() => onDelete(image)}
                style={styles.remove}
              />
            </View>
          )}
        </View>
      ))}
    </GradientScrollView>
  );
}

const styles = StyleSheet.create({
  images: { gap: spacing('sm') },
  corner: { position: 'absolute', top: spacing('xs'), end: spacing('xs') },
  badge: { width: iconSize('md'), height: iconSize('md'), backgroundColor: colors.mediumShadow },
  remove: { backgroundColor: colors.white },
});

const strip = { horizontal: true, contentContainerStyle: styles.images };
