import { ImageManipulator, SaveFormat } from 'expo-image-manipulator';
import {
  CameraType,
  type ImagePickerResult,
  launchCameraAsync,
  launchImageLibraryAsync,
  VideoExportPreset,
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
import { untilGone } from './systemWindow';

const MAX_RECORDING_SECONDS = 300;

/** Undefined when the camera was closed without a result. */
export async function openCamera(request: { withVideo: boolean } & PickerEvents): Promise<PickedMedia[] | undefined> {
  request.onChosen?.();
  const result = await launchCameraAsync({
    mediaTypes: request.withVideo ? ['images', 'videos'] : ['images'],
    cameraType: CameraType.back,
    quality: PHOTO_QUALITY,
    videoMaxDuration: MAX_RECORDING_SECONDS,
  });
  await untilGone();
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
  onChosen?.();
  const result = await launchImageLibraryAsync({
    mediaTypes: kind === 'image' ? ['images'] : ['videos'],
    allowsMultipleSelection: limit > 1,
    selectionLimit: limit,
    orderedSelection: true,
    quality: PHOTO_QUALITY,
    // Of iOS, which fetches nothing from iCloud without it; Android keeps the full quality.
    videoExportPreset: VideoExportPreset.H264_1280x720,
  });
  await untilGone();
  if (result.canceled) return undefined;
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

/** What iPhones keep photos in, and most browsers do not show. */
const ONLY_ON_PHONES = /\.(heic|tiff)$/i;

/** Large photos are made smaller: they are sent from building sites. */
async function fitted(media: PickedMedia, maxSize: number, quality: number): Promise<PickedMedia> {
  const { width, height, uri, type } = media;
  const longest = Math.max(width, height);
  if (type !== 'image' || (longest <= maxSize && !ONLY_ON_PHONES.test(uri))) return media;
  const side = Math.min(longest, maxSize);
  const size = width > height ? { width: side } : { height: side };
  const photo = await ImageManipulator.manipulate(uri).resize(size).renderAsync();
  const saved = await photo.saveAsync({ compress: quality, format: SaveFormat.JPEG });
  return { width: saved.width, height: saved.height, uri: saved.uri, type };
}
