/** The browser lets go of a picked picture by itself. */
export const deleteLocalPhoto = async (_path: string): Promise<void> => {};
