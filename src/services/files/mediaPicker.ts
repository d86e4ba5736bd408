import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import {
  CameraType,
  type ImagePickerResult,
  launchCameraAsync,
  launchImageLibraryAsync,
  UIImagePickerControllerQualityType,
} from 'expo-image-picker';
import {
  type LibraryRequest,
  MAX_PHOTO_SIZE,
  type MediaKind,
  PHOTO_QUALITY,
  type PickedMedia,
  type PickerEvents,
  SELFIE_QUALITY,
  SELFIE_SIZE,
} from './mediaTypes';

const MAX_RECORDING_SECONDS = 300;

/** Undefined when the camera was closed without a result. */
export async function openCamera(request: { withVideo: boolean } & PickerEvents): Promise<PickedMedia[] | undefined> {
  const result = await launchCameraAsync({
    mediaTypes: request.withVideo ? ['images', 'videos'] : ['images'],
    cameraType: CameraType.back,
    quality: PHOTO_QUALITY,
    videoMaxDuration: MAX_RECORDING_SECONDS,
  });
  if (!result.canceled) request.onChosen?.();
  return picked(result, 'image');
}

/** The front camera's picture in its full size, so that nobody waits. Undefined when it was closed without a picture. */
export const takeSelfie = async (): Promise<PickedMedia[] | undefined> =>
  picked(
    await launchCameraAsync({ mediaTypes: ['images'], cameraType: CameraType.front, quality: SELFIE_QUALITY }),
    'image',
    Infinity,
  );

/** Makes a selfie as small as it is stored. */
export const fitSelfie = (photo: PickedMedia): Promise<PickedMedia> => fitted(photo, SELFIE_SIZE, SELFIE_QUALITY);

/** Undefined when the library was closed without a choice. */
export async function openLibrary(request: LibraryRequest): Promise<PickedMedia[] | undefined> {
  const { kind, limit, maxSize, onChosen, onSurplus } = request;
  const result = await launchImageLibraryAsync({
    mediaTypes: kind === 'image' ? ['images'] : ['videos'],
    allowsMultipleSelection: limit > 1,
    selectionLimit: limit,
    orderedSelection: true,
    quality: PHOTO_QUALITY,
    // Of iOS; Android keeps the full quality.
    videoQuality: UIImagePickerControllerQualityType.Medium,
  });
  if (result.canceled) return undefined;
  onChosen?.();
  // Older versions of Android know no limit.
  if (result.assets.length > limit) onSurplus?.();
  return picked({ ...result, assets: result.assets.slice(0, limit) }, kind, maxSize);
}

async function picked(
  { assets, canceled }: ImagePickerResult,
  kind: MediaKind,
  maxSize = MAX_PHOTO_SIZE,
): Promise<PickedMedia[] | undefined> {
  if (canceled) return undefined;
  const media: PickedMedia[] = [];
  // One after the other: five large photos at once are too much for small phones.
  for (const { width, height, uri, type } of assets) {
    media.push(
      await fitted(
        { width, height, uri, type: type === 'image' || type === 'video' ? type : kind },
        maxSize,
        PHOTO_QUALITY,
      ),
    );
  }
  return media;
}

/** Large photos are made smaller: they are sent from building sites. */
async function fitted(media: PickedMedia, maxSize: number, quality: number): Promise<PickedMedia> {
  const { width, height, uri, type } = media;
  if (type !== 'image' || Math.max(width, height) <= maxSize) return media;
  const size = width > height ? { width: maxSize } : { height: maxSize };
  const photo = await ImageManipulator.manipulate(uri).resize(size).renderAsync();
  const saved = await photo.saveAsync({ compress: quality, format: SaveFormat.JPEG });
  return { width: saved.width, height: saved.height, uri: saved.uri, type };
}
