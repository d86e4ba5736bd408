/** The system's letters know the countries' flags. */
export const drawsFlags = (): boolean => true;
