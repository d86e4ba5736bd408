import { type CameraType, CameraView } from 'expo-camera';
import { useRef, useState } from 'react';
import { Image, StatusBar, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector, GestureHandlerRootView } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Icon, SvgIds } from '@/components/icons/Icon';
import { QuietSurface } from '@/components/surfaces/QuietSurface';
import { AppTheme, colors, spacing } from '@/components/theme';
import { t } from '@/i18n';
import { SELFIE_QUALITY } from '@/services/files/mediaTypes';
import type { CapturedImage } from './cameraTypes';

interface CameraControllerProps {
  onBack: () => void;
  onImageSelected: (image: CapturedImage) => void;
  onError: (error: unknown) => void;
}

/** The camera counts its zoom from 0 to 1: doubling the distance of the fingers goes about this far. */
const ZOOM_STEP = 0.2;

/** Takes one picture, and shows it until it is accepted or taken anew. */
export function CameraController({ onBack, onImageSelected, onError }: CameraControllerProps) {
  const insets = useSafeAreaInsets();
  const camera = useRef<CameraView>(null);
  const isCapturing = useRef(false);
  const [isReady, setReady] = useState(false);
  const [image, setImage] = useState<CapturedImage>();
  const [facing, setFacing] = useState<CameraType>('front');
  const [zoom, setZoom] = useState(0);

  const capture = async () => {
    if (!isReady || isCapturing.current) return;
    isCapturing.current = true;
    await camera.current?.takePictureAsync({ quality: SELFIE_QUALITY, shutterSound: true }).then(setImage, onError);
    isCapturing.current = false;
  };
  const retake = () => {
    setReady(false);
    setImage(undefined);
  };
  const flip = () => {
    setFacing(facing === 'back' ? 'front' : 'back');
    setZoom(0);
  };
  const pinch = Gesture.Pinch()
    .runOnJS(true)
    .onChange(({ scaleChange }) => setZoom((last) => Math.min(1, Math.max(0, last + (scaleChange - 1) * ZOOM_STEP))));

  return (
    <GestureHandlerRootView style={styles.screen}>
      <StatusBar hidden />
      {image ? (
        <Image source={{ uri: image.uri }} resizeMode="contain" style={AppTheme.flex} />
      ) : (
        <GestureDetector gesture={pinch}>
          <CameraView
            ref={camera}
            facing={facing}
            zoom={zoom}
            flash="auto"
            ratio="4:3"
            onCameraReady={() => setReady(true)}
            onMountError={onError}
            style={AppTheme.flex}
          />
        </GestureDetector>
      )}
      <Icon
        svgId={SvgIds.close}
        tint={colors.white}
        onPress={onBack}
        containerStyle={[AppTheme.cameraTopButton, styles.close, { top: insets.top + spacing('sm') }]}
      />
      <View style={[styles.controls, { bottom: insets.bottom + 50 }]}>
        <View style={styles.slot}>
          {image && <Icon {...round} svgId={SvgIds.undo} accessibilityLabel={t('common:retake')} onPress={retake} />}
        </View>
        <CaptureButton hasPicture={Boolean(image)} onPress={image ? () => onImageSelected(image) : capture} />
        <View style={styles.slot}>
          {!image && (
            <Icon {...round} svgId={SvgIds.flip} accessibilityLabel={t('common:switch_camera')} onPress={flip} />
          )}
        </View>
      </View>
    </GestureHandlerRootView>
  );
}

/** Takes the picture, and then accepts it. */
const CaptureButton = ({ hasPicture, onPress }: { hasPicture: boolean; onPress: () => void }) => (
  <QuietSurface
    accessibilityLabel={t(hasPicture ? 'common:confirm' : 'common:take_photo')}
    onPress={onPress}
    style={styles.ring}
  >
    <View style={[styles.disc, hasPicture && styles.captured]}>
      {hasPicture && <Icon svgId={SvgIds.checkLine} size={25} tint={colors.white} />}
    </View>
  </QuietSurface>
);

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: colors.black },
  close: { position: 'absolute', start: spacing('lg') },
  controls: { ...AppTheme.row, position: 'absolute', start: 0, end: 0 },
  slot: { flex: 1, alignItems: 'center' },
  ring: { ...AppTheme.cameraTopButton, width: 80, height: 80, borderWidth: 4, borderColor: colors.white },
  disc: { ...AppTheme.alignCenter, width: 60, height: 60, borderRadius: 30, backgroundColor: colors.white },
  captured: { backgroundColor: colors.highlight },
  round: { ...AppTheme.cameraTopButton, width: 55, height: 55, borderWidth: 2, borderColor: colors.white },
});

const round = { size: 30, tint: colors.white, containerStyle: styles.round };
