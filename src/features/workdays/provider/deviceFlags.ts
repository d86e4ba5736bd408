import AsyncStorage from '@react-native-async-storage/async-storage';

/** What is asked or explained once on a device. */
type Flag = 'PHOTO_EXPLANATION_SHOWN' | 'GRAVEYARD_SHIFT_ENABLED';

export const hasFlag = (flag: Flag): Promise<boolean> =>
  AsyncStorage.getItem(flag).then(
    (value) => value === 'TRUE',
    () => false,
  );

export const setFlag = (flag: Flag): void => void AsyncStorage.setItem(flag, 'TRUE').catch(() => {});
