import { Platform } from 'react-native';
import type { Alert } from '@/domain/platform/alerts';
import type { Lookup, TextKey } from '@/i18n';
import { openCamera, openLibrary } from '@/services/files/mediaPicker';
import type { MediaKind, PickedMedia, PickerEvents } from '@/services/files/mediaTypes';
import { checkCameraPermission, checkMediaLibraryPermission } from '@/services/device/permissions';
import { SvgIds, type SvgId } from '../icons/Icon';

export type { MediaKind, PickedMedia } from '@/services/files/mediaTypes';

export type OnMediaPicked = (media: PickedMedia[], kind: MediaKind) => void;

interface MediaOption {
  value: 'camera' | MediaKind;
  icon: SvgId;
  text: TextKey;
  check: typeof checkCameraPermission;
  /** Undefined when it was closed without a choice. */
  open: (events: PickerEvents) => Promise<PickedMedia[] | undefined>;
}

const MAX_PHOTOS = 5;

/** The ways to a photo or a video on this platform. */
export function mediaOptions(disableVideo: boolean): MediaOption[] {
  const camera: MediaOption = {
    value: 'camera',
    icon: SvgIds.camera,
    text: 'common:launch_camera',
    check: checkCameraPermission,
    open: (events) => openCamera({ withVideo: !disableVideo, ...events }),
  };
  const images: MediaOption = {
    value: 'image',
    icon: SvgIds.image,
    text: 'common:choose_image',
    check: checkMediaLibraryPermission,
    open: (events) => openLibrary({ kind: 'image', limit: MAX_PHOTOS, ...events }),
  };
  const videos: MediaOption = {
    value: 'video',
    icon: SvgIds.video,
    text: 'common:choose_video',
    check: checkMediaLibraryPermission,
    open: (events) => openLibrary({ kind: 'video', limit: 1, ...events }),
  };
  return [...(Platform.OS === 'web' ? [] : [camera]), images, ...(disableVideo ? [] : [videos])];
}

interface Picking {
  alert: Alert;
  t: Lookup;
  onMediaPicked?: OnMediaPicked;
  onChosen?: () => void;
}

/** Asks for the permission, opens the camera or the library and hands on what comes back. Tells the user when it fails. */
export async function pickMedia(
  { check, open }: MediaOption,
  { alert, t, onMediaPicked, onChosen }: Picking,
): Promise<void> {
  try {
    if (!(await check(alert, t))) return;
    const onSurplus = () =>
      alert(t('translation:media_limit_title', { limit: MAX_PHOTOS }), t('translation:media_limit_message'));
    const media = await open({ onChosen, onSurplus });
    if (!media) return;
    const [first] = media;
    if (!first) throw new Error('Nothing was picked');
    onMediaPicked?.(media, first.type);
  } catch (error) {
    alert(t('translation:media_error_title'), t('translation:media_error_message'));
    throw error;
  }
}
