import { Platform } from 'react-native';
import type { Alert } from '@/domain/platform/alerts';
import type { ClockPhoto } from '@/domain/records/workDay';
import { t } from '@/i18n';
import { checkCameraPermission } from '@/services/device/permissions';
import { takeSelfie } from '@/services/files/mediaPicker';
import { SELFIE_SIZE } from '@/services/files/mediaTypes';
import { withCrashReporter } from '@/services/reporting/crashReporter';
import type { CameraResult, CapturedImage } from '../camera/cameraTypes';
import { saveLocalClockPhoto } from '../offline/localPhotos';
import { hasFlag, setFlag } from './deviceFlags';

interface PhotoStep {
  alert: Alert;
  /** Resolves when the explanation is gone again. */
  explain: () => Promise<void>;
  /** The app's own camera, where it is to be used instead of the phone's. */
  openCamera?: () => Promise<CameraResult>;
}

/**
 * Takes the photo of a clock event and keeps it on the device, from where the clock-in cache uploads it. Fails when there is
 * no photo, and has then told why.
 */
export async function takeClockPhoto({ alert, explain, openCamera }: PhotoStep): Promise<ClockPhoto> {
  if (!(await hasFlag('PHOTO_EXPLANATION_SHOWN'))) {
    await explain();
    setFlag('PHOTO_EXPLANATION_SHOWN');
  }
  // The general alert about the settings would only stand under this one.
  if (Platform.OS !== 'web' && !(await checkCameraPermission(() => {}, t))) {
    alert(t('utils:insufficient_permissions'), t('utils:photo_required_to_submit_hours'));
    throw new Error('insufficient_permissions');
  }
  const image = await capture(openCamera).catch((error: unknown) => {
    alert(t('errors:image_upload_failed_title'), t('errors:image_upload_failed_message'));
    throw error;
  });
  if (!image) throw new Error('canceled');

  withCrashReporter((reporter) => reporter.leaveBreadcrumb('saveLocalClockPhoto'));
  return {
    url: saveLocalClockPhoto(image.uri),
    width: image.width || SELFIE_SIZE,
    height: image.height || SELFIE_SIZE,
  };
}

/** Nothing when it was cancelled. */
async function capture(openCamera: PhotoStep['openCamera']): Promise<CapturedImage | undefined> {
  const images = await (openCamera?.().then(({ assets, didCancel }) => (didCancel ? undefined : assets)) ??
    takeSelfie());
  if (images && !images[0]?.uri) throw new Error('missing-asset');
  return images?.[0];
}
