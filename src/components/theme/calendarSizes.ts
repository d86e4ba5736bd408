import { Platform } from 'react-native';
import { DESKTOP_LAYOUT_MIN_WIDTH, DEVICE_WIDTH, WIDTH_SCALE } from './index';

const isWeb = Platform.OS === 'web';
/** The days of a wide browser are larger than those of a phone, in a browser or not. */
export const hasLargeDays = isWeb && DEVICE_WIDTH > DESKTOP_LAYOUT_MIN_WIDTH;
// The cells of a wide browser are at their largest already.
const scale = isWeb ? Math.min(WIDTH_SCALE, 1) : WIDTH_SCALE;
const MAX_GRID_WIDTH = 600;

export const WEEK_DAY_HEIGHT = hasLargeDays ? 24 : 19;
/** The diameter of a day's inner disc. */
export const DAY_HEIGHT = (hasLargeDays ? 38 : 32) * scale;
/** The widest that a day and a week get: in a narrower window the columns share what there is. */
export const DAY_WIDTH = MAX_GRID_WIDTH / 7 - 1;
export const WEEK_WIDTH = 7 * DAY_WIDTH;
export const ROW_HEIGHT = (hasLargeDays ? 60 : 52) * scale;
/** The body of the closed calendar. */
export const CALENDAR_MIN_HEIGHT = ROW_HEIGHT + WEEK_DAY_HEIGHT;
/** The calendar's header, where it is not the screen's own. */
export const DATE_SELECT_HEADER_HEIGHT = isWeb ? 48 : 44;
export const BAR_LOADER_HEIGHT = 6;
