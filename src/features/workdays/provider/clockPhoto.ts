import { Platform } from 'react-native';
import type { Alert } from '@/domain/platform/alerts';
import type { ClockPhoto } from '@/domain/records/workDay';
import { extractError } from '@/domain/utils/errors';
import { t } from '@/i18n';
import { checkCameraPermission } from '@/services/device/permissions';
import { takeSelfie } from '@/services/files/mediaPicker';
import { SELFIE_SIZE } from '@/services/files/mediaTypes';
import { withCrashReporter } from '@/services/reporting/crashReporter';
import type { CapturedImage } from '../camera/cameraTypes';
import { saveLocalClockPhoto } from '../offline/localPhotos';
import { clearFlag, hasFlag, setFlag } from './deviceFlags';

/** Without its photo a clock event does not happen. Whoever did not take one has been told why. */
export class NoClockPhoto extends Error {}

interface PhotoStep {
  alert: Alert;
  /** Resolves when the explanation is gone again. */
  explain: () => Promise<void>;
  /** The app's own camera, where it is to be used instead of the phone's. */
  openCamera?: () => Promise<CapturedImage | undefined>;
}

/**
 * Takes the photo of a clock event and keeps it on the device, from where the clock-in cache uploads it.
 */
export async function takeClockPhoto({ alert, explain, openCamera }: PhotoStep): Promise<ClockPhoto> {
  if (!(await hasFlag('PHOTO_EXPLANATION_SHOWN')) || !mayOpenCamera()) {
    await explain();
    setFlag('PHOTO_EXPLANATION_SHOWN');
  }
  // The general alert about the settings would only stand under this one.
  if (Platform.OS !== 'web' && !(await checkCameraPermission(() => {}, t, !openCamera))) {
    alert(t('utils:insufficient_permissions'), t('utils:photo_required_to_submit_hours'));
    throw new NoClockPhoto('insufficient_permissions');
  }
  const image = await (openCamera ?? openPhoneCamera)().catch((error: unknown) => {
    alert(t('errors:image_upload_failed_title'), t('errors:image_upload_failed_message'));
    throw new NoClockPhoto(extractError(error));
  });
  if (!image) throw new NoClockPhoto('canceled');

  withCrashReporter((reporter) => reporter.leaveBreadcrumb('saveLocalClockPhoto'));
  return {
    url: saveLocalClockPhoto(image.uri),
    width: image.width || SELFIE_SIZE,
    height: image.height || SELFIE_SIZE,
  };
}

/** Browsers open it only within seconds of a press, and say nothing when they do not: "Continue" is another one. */
const mayOpenCamera = () => Platform.OS !== 'web' || navigator.userActivation?.isActive !== false;

const CAMERA_FLAG = 'CLOCK_CAMERA_OPEN';

let isPhoneCameraOpen = false;

/** Nothing when it was cancelled. */
async function openPhoneCamera(): Promise<CapturedImage | undefined> {
  isPhoneCameraOpen = true;
  setFlag(CAMERA_FLAG);
  if (Platform.OS === 'web') window.addEventListener('pagehide', forgetCamera);
  const photo = takeSelfie();
  // Other tabs see by it that this one still waits. It ends with the page.
  tabLocks()
    ?.request(CAMERA_FLAG, () => photo)
    .catch(() => {});
  try {
    const images = await photo;
    if (images && !images[0]?.uri) throw new Error('missing-asset');
    return images?.[0];
  } finally {
    forgetCamera();
    isPhoneCameraOpen = false;
  }
}

/** Only of browsers, and not on plain HTTP. */
const tabLocks = (): LockManager | undefined => (Platform.OS === 'web' ? navigator.locks : undefined);

/** A tab that is closed or reloaded on purpose still gets to do this, one that the phone ends does not. */
function forgetCamera(): void {
  if (isPhoneCameraOpen) clearFlag(CAMERA_FLAG);
}

/** Whether an earlier run of the app ended under the phone's camera, and its clock event with it. Says so once. */
export async function wasClockPhotoLost(): Promise<boolean> {
  if (isPhoneCameraOpen || !(await hasFlag(CAMERA_FLAG))) return false;
  if (await tabLocks()?.request(CAMERA_FLAG, { ifAvailable: true }, (lock) => !lock)) return false;
  clearFlag(CAMERA_FLAG);
  return true;
}
