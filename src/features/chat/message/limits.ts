/** The database takes no longer text. */
export const MAX_MESSAGE_LENGTH = 50_000;
