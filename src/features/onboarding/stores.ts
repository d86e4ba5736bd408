import { Platform } from 'react-native';
import { settings } from '@/settings';

/** The app's page in this phone's store; empty in the browser and while it is not listed. */
export const ownStorePage = (): string =>
  Platform.select({ ios: settings.APP_STORE_URL, android: settings.PLAY_STORE_URL, default: '' });

export const hasStorePages = (): boolean => Boolean(settings.APP_STORE_URL || settings.PLAY_STORE_URL);

/** Browsers offer the phone app once there is somewhere to get it. */
export const offersDownload = (): boolean => Platform.OS === 'web' && (hasStorePages() || !!settings.DOWNLOAD_URL);
