/** Where the messages and what is written stand. Longer lines are hard to read. */
export const messageColumn = { width: '100%', maxWidth: 760, alignSelf: 'center' } as const;
