import { currentAddress } from '../files/currentAddress';

/** The browser plays from the address. */
export const playablePath = async ({ uri }: { uri: string }): Promise<string> => currentAddress(uri);
