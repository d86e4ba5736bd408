import AsyncStorage from '@react-native-async-storage/async-storage';
import { charFromEmojiObject, type Emoji } from './emoji';

const KEY = 'recent-emoji';

/** Newest first. The picker works without them. */
export async function loadRecentEmoji(): Promise<Emoji[]> {
  try {
    const stored: unknown = JSON.parse((await AsyncStorage.getItem(KEY)) ?? '[]');
    return Array.isArray(stored) ? stored : [];
  } catch {
    return [];
  }
}

/** One that was used before keeps its place. */
export async function addRecentEmoji(emoji: Emoji): Promise<Emoji[]> {
  const stored = await loadRecentEmoji();
  if (stored.some(({ unified }) => unified === emoji.unified)) return stored;
  const recent = [{ ...emoji, char: charFromEmojiObject(emoji), count: 1 }, ...stored];
  await AsyncStorage.setItem(KEY, JSON.stringify(recent)).catch(() => undefined);
  return recent;
}
