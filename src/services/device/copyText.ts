import { setStringAsync } from 'expo-clipboard';

/** Puts a text on the clipboard. Resolves to whether it is there. */
export const copyText = (text: string): Promise<boolean> => setStringAsync(text);

/** The same for a text that is still on its way. */
export const copyComingText = async (text: Promise<string>): Promise<boolean> => copyText(await text);
