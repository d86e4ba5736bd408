import { setStringAsync } from 'expo-clipboard';

/** Puts a text on the clipboard. Resolves to whether it is there. */
export const copyText = (text: string): Promise<boolean> => setStringAsync(text);
