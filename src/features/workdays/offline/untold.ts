import AsyncStorage from '@react-native-async-storage/async-storage';
import { notify } from '@/services/reporting/notify';
import { authentication } from '@/services/firebase/auth';
import { isOwn } from './account';
import type { TellHours } from './overruled';

/** Each has a key of its own, so that none is written over. */
const PREFIX = 'UntoldHours/';

type News = Parameters<TellHours>;

/** What a phone has heard while the app was closed waits until its person opens that. */
export function keepUntold(...news: News): void {
  const [shift, employeeId, event, before] = news;
  const key = [PREFIX + event, employeeId, (shift ?? before)?.id].join(' ');
  const account = authentication().currentUser?.uid;
  AsyncStorage.setItem(key, JSON.stringify({ account, news })).catch(notify);
}

export async function tellUntold(tell: TellHours): Promise<void> {
  const keys = (await AsyncStorage.getAllKeys()).filter((key) => key.startsWith(PREFIX));
  if (keys.length > 0) await authentication().authStateReady();
  for (const key of keys) {
    const { account, news }: { account?: string; news: News } = JSON.parse((await AsyncStorage.getItem(key)) ?? '{}');
    if (!isOwn(account)) continue;
    await AsyncStorage.removeItem(key);
    tell(...news);
  }
}
