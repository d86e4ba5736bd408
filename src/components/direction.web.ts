/** The interface runs right to left. Read once: a change of direction shows after a restart. */
export const isRTL = document.documentElement.dir === 'rtl';
