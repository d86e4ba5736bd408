import AsyncStorage from '@react-native-async-storage/async-storage';

const KEY = 'tutorial-video-view-history';

/** The ids of the videos opened on this device, in that order. What cannot be read counts as none. */
export async function readViewedVideos(): Promise<string[]> {
  try {
    const stored: unknown = JSON.parse((await AsyncStorage.getItem(KEY)) ?? '[]');
    return Array.isArray(stored) ? stored.filter((id) => typeof id === 'string') : [];
  } catch {
    return [];
  }
}

/** Adds to what is stored now, which other sheets write too. */
export async function markVideoViewed(id: string): Promise<void> {
  const viewed = await readViewedVideos();
  if (!viewed.includes(id)) await AsyncStorage.setItem(KEY, JSON.stringify([...viewed, id])).catch(() => {});
}
