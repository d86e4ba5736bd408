// Browsers have no safe place for a credential: a page asks for a new one.

export const readToken = async (): Promise<string | null> => null;

export const storeToken = async (_token: string): Promise<void> => {};
