import { Platform } from 'react-native';
import { settings } from '@/settings';

/** iPhones bring their maps. Android's end the app when it was built without Google's key. */
export const hasLiveMaps = Platform.OS !== 'android' || Boolean(settings.GOOGLE_ANDROID_MAPS_API_KEY);
