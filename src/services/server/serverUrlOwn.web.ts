/** The server that delivered this page. */
export const getOwnServer = (): string => location.origin;
