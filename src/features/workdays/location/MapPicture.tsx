import { Image } from 'react-native';
import { SvgUri } from 'react-native-svg';
import { settings } from '@/settings';

interface MapPictureProps {
  uri: string;
  width: number;
  height: number;
}

/** The server's stand-in is a drawing, which the phones' `Image` does not show. */
export function MapPicture({ uri, width, height }: MapPictureProps) {
  if (settings.STATIC_MAPS_URL) return <Image source={{ uri }} style={{ width, height }} />;
  return <SvgUri uri={uri} width={width} height={height} onError={ignore} />;
}

// The box stays grey, as without a connection.
function ignore(): void {}
