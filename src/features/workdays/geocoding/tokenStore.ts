import { getItemAsync, setItemAsync } from 'expo-secure-store';

const KEY = 'HERE_OAUTH_ASYNC_KEY';

export const readToken = (): Promise<string | null> => getItemAsync(KEY);

export const storeToken = (token: string): Promise<void> => setItemAsync(KEY, token);
