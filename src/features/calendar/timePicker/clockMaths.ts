export const clockTypes = { hours: 'hours', minutes: 'minutes' } as const;
/** The outer and the inner ring of the 24-hour face. */
export const hourTypes = { am: 'am', pm: 'pm' } as const;
export const inputTypes = { keyboard: 'keyboard', picker: 'picker' } as const;
export const reverseInputTypes = { keyboard: 'picker', picker: 'keyboard' } as const;

export type ClockType = keyof typeof clockTypes;
export type HourType = keyof typeof hourTypes;
export type InputType = keyof typeof inputTypes;
export type DisplayMode = 'AM' | 'PM';

/** Hours run from 0 to 24, which is the midnight that ends the day. */
export interface TimeChange {
  hours: number;
  minutes: number;
  /** The face to turn to. */
  focused?: ClockType;
}

/** The diameter of the face. */
export const circleSize = 215;
const RING_WIDTH = 34;
const TURN = 2 * Math.PI;
const TOP = Math.PI / 2;
/** Keeps rounding errors from deciding a touch that lies half-way between two marks. */
const TOLERANCE = 1e-9;

/** The angle of a point of the face: π/2 at 12 o'clock, growing clockwise. */
export function getAngle(x: number, y: number, size: number): number {
  const [dx, dy] = [size / 2 - x, size / 2 - y];
  if (dx === 0) return dy < 0 ? -TOP : TOP;
  return Math.atan(dy / dx) + (dx < 0 ? Math.PI : 0);
}

/** The nearest multiple of the step; half-way goes counter-clockwise. */
export const snap = (angle: number, step: number): number => Math.ceil(angle / step - 0.5 - TOLERANCE) * step;

export function getClockHours(angle: number, hourType?: HourType): number {
  const mark = markAt(angle, 12);
  return hourType && mark === 0 ? 12 : mark;
}

export const getClockMinutes = (angle: number): number => markAt(angle, 60);

export function getHourType(hours: number): HourType | undefined {
  if (hours >= 0 && hours <= 12) return hourTypes.am;
  return hours > 12 && hours <= 24 ? hourTypes.pm : undefined;
}

export const getHourTypeFromOffset = (x: number, y: number, size: number): HourType =>
  Math.hypot(x - size / 2, y - size / 2) > size / 2 - RING_WIDTH ? hourTypes.am : hourTypes.pm;

/** The hour under a finger, 0 to 23. A 12-hour face stays in its half of the day. */
export function getTouchedHours(x: number, y: number, is24Hour: boolean, mode: DisplayMode): number {
  const mark = getClockHours(getAngle(x, y, circleSize), hourTypes.am);
  if (!is24Hour) return toDisplayMode(mark, mode);
  return getHourTypeFromOffset(x, y, circleSize) === hourTypes.am ? mark : (mark + 12) % 24;
}

export const getDisplayMode = (hours: number): DisplayMode => (hours % 24 >= 12 ? 'PM' : 'AM');

/** The same hour in the given half of the day. */
export const toDisplayMode = (hours: number, mode: DisplayMode): number => (hours % 12) + (mode === 'PM' ? 12 : 0);

/** Hours as the face and the field show them. */
export function toHourInputFormat(hours: number, is24Hour: boolean): number {
  const ofDay = hours % 24;
  return !is24Hour && ofDay > 12 ? ofDay - 12 : ofDay;
}

/** Shown hours as hours of the day: an afternoon stays an afternoon. */
export const toHourOutputFormat = (hours: number, previousHours: number, is24Hour: boolean): number =>
  !is24Hour && getDisplayMode(previousHours) === 'PM' && hours < 12 ? hours + 12 : hours;

/** Browsers let signs and decimal points into a number field. */
export const limitTyped = (typed: number, max: number): number => Math.min(Math.max(Math.trunc(typed), 0), max);

/** How far from the centre a mark stands, of twelve that run clockwise from the top. */
export function getMarkOffset(mark: number, radius: number): { x: number; y: number } {
  const angle = (mark * TURN) / 12;
  return { x: Math.round(radius * Math.sin(angle)), y: Math.round(-radius * Math.cos(angle)) };
}

/** Whether the hand's end covers the number of a minute mark. */
export const coversMinuteMark = (minutes: number, mark: number): boolean => (minutes - mark + 61) % 60 <= 2;

function markAt(angle: number, marks: number): number {
  const step = TURN / marks;
  return (Math.round((snap(angle, step) - TOP) / step) + marks) % marks;
}
