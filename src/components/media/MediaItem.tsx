import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { MediaImage, type MediaRecord } from './MediaImage';
import { Spinner } from '../feedback/Spinner';
import { AppTheme, colors } from '../theme';

interface MediaItemProps {
  media?: MediaRecord;
  /** Still being sent: a veil lies over the picture. */
  loading?: boolean;
  /** The veil has no spinner. */
  error?: boolean;
  modalDisabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** A thumbnail of one size. */
export const MediaItem = ({ media, loading = false, error = false, modalDisabled, style }: MediaItemProps) => (
  <View style={[AppTheme.row, style]}>
    <View style={styles.thumbnail}>
      <MediaImage media={media} modalDisabled={modalDisabled} imageStyle={styles.picture} />
      {loading && (
        <View aria-busy={!error} style={[StyleSheet.absoluteFill, styles.center]}>
          <View style={[StyleSheet.absoluteFill, styles.veil]} />
          {!error && <Spinner size="large" color={colors.darkGrey} />}
        </View>
      )}
    </View>
  </View>
);

const WIDTH = 112;
export const MEDIA_ITEM_SIZE = { width: WIDTH, height: WIDTH * 0.8 };

const styles = StyleSheet.create({
  thumbnail: { ...MEDIA_ITEM_SIZE, overflow: 'hidden', borderRadius: 10, backgroundColor: colors.lightGreyUnderlay },
  picture: MEDIA_ITEM_SIZE,
  center: { alignItems: 'center', justifyContent: 'center' },
  veil: { backgroundColor: colors.lightGreyUnderlay, opacity: 0.5 },
});
