import { deleteAsync } from 'expo-file-system/legacy';

/** Removes a clock photo that is stored on the server now. */
export const deleteLocalPhoto = (path: string): Promise<void> => deleteAsync(path, { idempotent: true });
