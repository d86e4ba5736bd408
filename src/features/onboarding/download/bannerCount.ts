import AsyncStorage from '@react-native-async-storage/async-storage';

const KEY = 'MOBILE_BANNER_TIMES_SHOWN';

/** Counts one more showing of the banner, unless the count has passed the limit; a limit of 0 counts nothing. */
export async function claimBannerShowing(limit: number): Promise<boolean> {
  if (limit === 0) return true;
  const shown = Number(await AsyncStorage.getItem(KEY).catch(() => null)) || 0;
  if (shown > limit) return false;
  await AsyncStorage.setItem(KEY, String(shown + 1)).catch(() => {});
  return true;
}
