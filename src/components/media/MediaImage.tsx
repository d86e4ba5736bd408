import { use, useMemo, useRef, useState } from 'react';
import { Image, type ImageStyle, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { Dimensions } from '@/domain/files/images';
import { t } from '@/i18n';
import { currentAddress } from '@/services/files/currentAddress';
import { getStorageUrl } from '@/services/files/fileStorage';
import { useAppSelector } from '@/store/hooks';
import { useOnChange } from '../hooks/hooks';
import { ImageModalContext } from './ImageModalProvider';
import { PressSurface } from '../surfaces/PressSurface';
import { useDimensions } from '../theme/useDimensions';
import { usePictureSize } from './usePictureSize';

/** A picture that belongs to a record. */
export interface MediaRecord extends Partial<Dimensions> {
  uri?: string;
}

interface MediaImageProps {
  media?: MediaRecord;
  /** It opens nothing. */
  modalDisabled?: boolean;
  /** The pressable area's. */
  style?: StyleProp<ViewStyle>;
  /** Over the picture's own size. */
  imageStyle?: StyleProp<ImageStyle>;
}

/** A picture that opens in the viewer. When it does not load, its address may have run out, or the line be down. */
export function MediaImage({ media, modalDisabled = false, style, imageStyle }: MediaImageProps) {
  const { address, attempt, ...outcome } = useAddress(media?.uri);
  const size = useFittedSize(media, address);
  const { setImage } = use(ImageModalContext);
  const picture = (
    <Image
      // One that has failed does not load the same address again.
      key={attempt}
      source={{ uri: address }}
      {...outcome}
      accessibilityIgnoresInvertColors
      style={[styles.picture, size, imageStyle]}
    />
  );
  if (modalDisabled) return <View style={style}>{picture}</View>;
  return (
    <PressSurface
      accessibilityLabel={t('common:view')}
      onPress={() => setImage({ url: address, ...size })}
      hoverStyle={null}
      pressedStyle={styles.pressed}
      style={style}
    >
      {picture}
    </PressSurface>
  );
}

function useAddress(uri = '') {
  const [fallback, setFallback] = useState({ uri: '', address: '' });
  const hasFallback = fallback.address !== '' && (!uri || fallback.uri === uri);
  const [attempt, setAttempt] = useState(0);
  const isMissing = useRef(false);
  const tryAgain = () => isMissing.current && setAttempt((last) => last + 1);
  const isOnline = useAppSelector(({ network }) => network.connected);
  useOnChange(isOnline, () => isOnline && tryAgain());

  const onLoad = () => void (isMissing.current = false);
  const onError = async () => {
    isMissing.current = true;
    if (hasFallback || !uri) return;
    const address = await getStorageUrl(uri).catch(() => '');
    if (!address) return;
    setFallback({ uri, address });
    tryAgain();
  };
  return { address: hasFallback ? fallback.address : currentAddress(uri), attempt, onLoad, onError };
}

/** As wide as the window, or as high as one that lies on its side. It does not follow a window that turns. */
function useFittedSize(media: MediaRecord | undefined, uri: string): Dimensions {
  const window = useDimensions();
  const size = usePictureSize({ uri, width: media?.width, height: media?.height });
  return useMemo(() => {
    if (!size) return { width: window.width, height: 0 };
    const ratio = size.width / size.height;
    return window.orientation === 'LANDSCAPE'
      ? { width: window.height * ratio, height: window.height }
      : { width: window.width, height: window.width / ratio };
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [size?.width, size?.height]);
}

const styles = StyleSheet.create({
  picture: { borderRadius: 2, resizeMode: 'cover' },
  pressed: { opacity: 0.9 },
});
