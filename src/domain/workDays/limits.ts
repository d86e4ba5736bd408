import { DAY_MS, HOUR_MS, MINUTE_MS } from '../dates/dates';

// The numbers that decide about hours. Times are in ms.

// How long somebody may have worked. The longer it was, the surer it was none of their work:

/** More is asked about when it is entered: a time in the wrong half of the day adds twelve hours, and so does a day entered twice. */
export const LONG_DAY = 12 * HOUR_MS;
/** The same for a clock, from its start to its end: that has the breaks of a long day, too. A long night is over by then. */
export const LONG_CLOCK = 13 * HOUR_MS;
/** Nobody works longer in one go: the clock was forgotten. Who presses after that has come back from their rest, and means a new shift. */
export const LONGEST_SHIFT = 16 * HOUR_MS;
/** A forgotten clock that nobody has ended counts for so long, and is asked about. Its right hours are somewhere within. */
export const MOST_OF_FORGOTTEN = DAY_MS;
/** So long a forgotten clock may run, in days, until somebody finds it. A shift is filed under the day it began. */
export const FORGOTTEN_DAYS = 7;

// How short a time makes no difference:

/** Whoever clocks out so soon takes the clock-in back, and has no hours to lose. */
export const MISTAKEN_CLOCK_IN = 5 * MINUTE_MS;
/** Clocks end at odd minutes, and the next hours are typed with round ones. */
export const ROUNDED_OFF = 5 * MINUTE_MS;
/** So far the clocks of two devices may differ. */
export const CLOCKS_DIFFER = 10 * MINUTE_MS;
/** Shifts that follow one another may overlap by so much: a clock was ended late, or times were rounded. */
export const TOUCHING = 15 * MINUTE_MS;
/** Times that are put right by less are still about the same. More of a clock beside typed hours are hours of their own. */
export const CORRECTION = HOUR_MS;

// Whether somebody was away:

/** Whoever clocks in again within an hour has not been home: the earliest start of the morning does not hold for her. */
export const SAME_STAY = HOUR_MS;
/** Who clocks in twice within so long a time, on two devices, means one shift, unless she has chosen another job. */
export const SAME_CLOCK_IN = HOUR_MS;
/** A long lunch or an errand; who stays away for longer has gone home. */
export const LONGEST_REST = 2 * HOUR_MS;
/** A longer break is asked about: whoever goes back to work without "End Break" finds it only at the clock-out. */
export const LONG_BREAK = 3 * HOUR_MS;

// Which day is meant:

/** Who enters a day after midnight, or on the next morning, finds the new day in the form, and would enter it for that. */
export const NOT_WORKED_YET = 2 * HOUR_MS;
/** Who comes back to work finds the clock that they forgot at about the hour of its start. */
export const BACK_AT_WORK = 4 * HOUR_MS;
/** A start so long after the one that the form shows, beyond midnight, is still that of the same night. */
export const NIGHT = 6 * HOUR_MS;

// How much of a clock others have typed, as a part of it:

/** Then typed hours stand for all of it. Smaller differences are breaks and corrections. */
export const MOST = 0.75;
/** Less was meant for a few of its hours: what it has after them counts, too. */
export const A_GOOD_PART = 1 / 3;

/** Hours of somebody who has left arrive so much later at most: the office has long paid what lies before that. */
export const LONGEST_WAIT = 31 * DAY_MS;
