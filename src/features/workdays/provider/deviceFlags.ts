import AsyncStorage from '@react-native-async-storage/async-storage';

/** What is asked or explained once on a device, and what an ended run of the app has left open. */
type Flag = 'PHOTO_EXPLANATION_SHOWN' | 'GRAVEYARD_SHIFT_ENABLED' | 'CLOCK_CAMERA_OPEN';

export const hasFlag = (flag: Flag): Promise<boolean> =>
  AsyncStorage.getItem(flag).then(
    (value) => value === 'TRUE',
    () => false,
  );

export const setFlag = (flag: Flag): void => void AsyncStorage.setItem(flag, 'TRUE').catch(() => {});

export const clearFlag = (flag: Flag): void => void AsyncStorage.removeItem(flag).catch(() => {});
