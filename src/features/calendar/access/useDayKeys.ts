/** For the view around a grid of days. Only browsers have arrow keys to move through it. */
export const useDayKeys = (_day: string, _onMove: (day: string) => void): object => ({});
