import { deleteAsync, documentDirectory, moveAsync } from 'expo-file-system/legacy';
import { generateUid } from '@/domain/utils/ids';

// A waiting photo is known by its name: the document directory moves when the app is updated.

/** Takes a picture out of the cache, which the system may empty. Resolves to its name. */
export async function saveLocalClockPhoto(uri: string): Promise<string> {
  const name = `clock-photo-${generateUid()}.jpg`;
  await moveAsync({ from: uri, to: pathOf(name) });
  return name;
}

/** The address under which a waiting photo can be read. */
export const locateLocalPhoto = async (name: string): Promise<string | undefined> => pathOf(name);

/** Removes a clock photo that is stored on the server now. */
export const deleteLocalPhoto = (name: string): Promise<void> => deleteAsync(pathOf(name), { idempotent: true });

const pathOf = (name: string) => (name.includes(':') ? name : `${documentDirectory}${name}`);
