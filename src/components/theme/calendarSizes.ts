import { Platform } from 'react-native';
import { DEVICE_WIDTH, WIDTH_SCALE } from './index';

// Worked out once: a later change of the window leaves them as they are.
const isWeb = Platform.OS === 'web';
const MAX_GRID_WIDTH = 600;

export const WEEK_DAY_HEIGHT = isWeb ? 24 : 19;
/** The diameter of a day's inner disc. */
export const DAY_HEIGHT = (isWeb ? 38 : 32) * WIDTH_SCALE;
export const DAY_WIDTH = Math.min(DEVICE_WIDTH, MAX_GRID_WIDTH) / 7 - 1;
export const WEEK_WIDTH = 7 * DAY_WIDTH;
export const ROW_HEIGHT = (isWeb ? 60 : 52) * WIDTH_SCALE;
/** The body of the closed calendar. */
export const CALENDAR_MIN_HEIGHT = ROW_HEIGHT + WEEK_DAY_HEIGHT;
export const BAR_LOADER_HEIGHT = 6;
