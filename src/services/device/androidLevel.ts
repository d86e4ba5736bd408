import { Platform } from 'react-native';

/** Android 13 did away with the rights to the storage. */
export const atLeastAndroid13 = (): boolean => Platform.OS === 'android' && Platform.Version >= 33;
