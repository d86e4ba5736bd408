// Browser windows turn as they like.

export const setDefaultDeviceOrientation = async (): Promise<void> => {};

export const unlockDeviceOrientation = async (): Promise<void> => {};
