import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getDimensionsWithBounds } from '@/domain/files/images';
import { t } from '@/i18n';
import { FilesHost } from '../hosts/filesHost';
import { SvgIcon, SvgIds, type SvgId } from '../icons/Icon';
import { iconLabel } from '../icons/iconLabels';
import type { ImageViewModel } from './picture';
import { PressSurface } from '../surfaces/PressSurface';
import { RNModal } from '../dialogs/RNModal';
import { onInk } from '../theme/surface';
import { AppTheme, colors, iconSize, spacing } from '../theme';
import { useDimensions } from '../theme/useDimensions';
import { usePictureAction } from './usePictureAction';
import { usePictureSize } from './usePictureSize';
import { ZoomablePicture } from './ZoomablePicture';

interface ImageModalProps {
  visible?: boolean;
  imageViewModel?: ImageViewModel;
  onRequestClose: () => void;
}

/** Shows one picture over the whole screen. */
export const ImageModal = ({ visible = false, imageViewModel, onRequestClose }: ImageModalProps) => (
  <RNModal
    visible={visible}
    label={t('common:picture')}
    onRequestClose={onRequestClose}
    onLeave={onRequestClose}
    swipeDirection={null}
    backdropOpacity={1}
    onBackdropPress={onRequestClose}
  >
    <FilesHost>
      <Viewer picture={imageViewModel} onRequestClose={onRequestClose} />
    </FilesHost>
  </RNModal>
);

function Viewer({ picture, onRequestClose }: { picture?: ImageViewModel; onRequestClose: () => void }) {
  const { width, height } = useDimensions();
  const insets = useSafeAreaInsets();
  const { icon, run } = usePictureAction(picture);
  const size = usePictureSize({ uri: picture?.url ?? '', width: picture?.width, height: picture?.height });
  return (
    <View pointerEvents="box-none" style={StyleSheet.absoluteFill} {...onInk}>
      {picture && size && (
        <ZoomablePicture
          uri={picture.url}
          size={getDimensionsWithBounds(size.width, size.height, width, height)}
          window={{ width, height }}
          onClose={onRequestClose}
        />
      )}
      <View style={[styles.buttons, { top: insets.top + spacing('sm') }]}>
        <ViewerButton icon={icon} onPress={run} />
        <ViewerButton icon={SvgIds.close} onPress={onRequestClose} />
      </View>
    </View>
  );
}

/** Lies over what is seen. */
export const ViewerButton = ({ icon, onPress }: { icon: SvgId; onPress: () => void }) => (
  <PressSurface
    accessibilityLabel={iconLabel(icon)}
    onPress={onPress}
    hoverStyle={styles.touched}
    pressedStyle={styles.touched}
    style={AppTheme.cameraTopButton}
  >
    <SvgIcon id={icon} size={iconSize('sm')} tint={colors.white} />
  </PressSurface>
);

const styles = StyleSheet.create({
  buttons: { position: 'absolute', end: spacing('lg'), flexDirection: 'row', gap: spacing('lg') },
  touched: { backgroundColor: colors.darkGreyUnderlay },
});
