/** The browser plays from the address. */
export const playablePath = async ({ uri }: { uri: string }): Promise<string> => uri;
