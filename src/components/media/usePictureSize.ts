import { useEffect, useState } from 'react';
import { Image } from 'react-native';
import type { Dimensions } from '@/domain/files/images';

interface Picture extends Partial<Dimensions> {
  uri: string;
}

/** A picture's size in pixels: of its record or, where that has none, of the picture itself once it is loaded. */
export function usePictureSize({ uri, width, height }: Picture): Dimensions | undefined {
  const [loaded, setLoaded] = useState<Dimensions & { uri: string }>();
  const isKnown = !!width && !!height;
  useEffect(() => {
    if (isKnown || !uri) return;
    let isCurrent = true;
    Image.getSize(
      uri,
      (pictureWidth, pictureHeight) => {
        if (isCurrent) setLoaded({ width: pictureWidth, height: pictureHeight, uri });
      },
      () => {},
    );
    return () => {
      isCurrent = false;
    };
  }, [isKnown, uri]);
  if (isKnown) return { width, height };
  return loaded?.uri === uri ? loaded : undefined;
}
