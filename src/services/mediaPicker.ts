import {
  CameraType,
  type ImagePickerResult,
  launchCameraAsync,
  launchImageLibraryAsync,
  UIImagePickerControllerQualityType,
} from 'expo-image-picker';
import { type LibraryRequest, type MediaKind, PHOTO_QUALITY, type PickedMedia } from './mediaTypes';

const MAX_RECORDING_SECONDS = 300;

/** Undefined when the camera was closed without a result. */
export const openCamera = async ({ withVideo }: { withVideo: boolean }): Promise<PickedMedia[] | undefined> =>
  picked(
    await launchCameraAsync({
      mediaTypes: withVideo ? ['images', 'videos'] : ['images'],
      cameraType: CameraType.back,
      quality: PHOTO_QUALITY,
      videoMaxDuration: MAX_RECORDING_SECONDS,
    }),
    'image',
  );

/** Undefined when the library was closed without a choice. */
export const openLibrary = async ({ kind, limit }: LibraryRequest): Promise<PickedMedia[] | undefined> =>
  picked(
    await launchImageLibraryAsync({
      mediaTypes: kind === 'image' ? ['images'] : ['videos'],
      allowsMultipleSelection: limit > 1,
      selectionLimit: limit,
      orderedSelection: true,
      quality: PHOTO_QUALITY,
      // Of iOS; Android keeps the full quality.
      videoQuality: UIImagePickerControllerQualityType.Medium,
    }),
    kind,
  );

function picked({ assets, canceled }: ImagePickerResult, kind: MediaKind): PickedMedia[] | undefined {
  if (canceled) return undefined;
  return assets.map(({ width, height, uri, type }) => ({
    width,
    height,
    uri,
    type: type === 'image' || type === 'video' ? type : kind,
  }));
}
