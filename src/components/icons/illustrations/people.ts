/*
 * Holds the outlines of a figure and two hairstyles, and stacks them into shapes that a picture
 * can spread into its own list.
 */
import { ink, skin } from './palette';
import { ellipse, type Shape } from './shapes';

/** Somebody to the waist, for a canvas of 64. */
export const body = {
  shoulders: 'M9 53C9 41 18 37 26 36L38 36C46 37 55 41 55 53C49 59.4 41 63 32 63C23 63 15 59.4 9 53Z',
  neck: 'M27 30L37 30L37 37.4C35.4 41.6 28.6 41.6 27 37.4Z',
  head: ellipse(32, 23, 9, 10.6),
};

/**
 * Runs from back to front: the head reaches down to y 33.6 and covers the top of the neck at 30.
 * `tone` is a function, since neck and head each need their own gradient line.
 */
export const person = (clothes: Shape['fill'], hair: string, tone = skin): Shape[] => [
  { d: body.shoulders, fill: clothes },
  { d: body.neck, fill: tone(27, 30, 37, 42) },
  { d: body.head, fill: tone(26, 14, 38, 34) },
  { d: hair, fill: ink(22, 24, 42, 8) },
];
export const shortHair =
  'M23 23C20 11 26 8 33 8.4C42 8.6 44.4 15 41 23C40.4 19.4 39.4 17 37.4 15.4C33.4 17.6 28.4 17.6 26 15.8C24.4 17.6 23.4 20 23 23Z';
export const bun = `M23 24C19 13 25 10 32 10C39 10 45 13 41 24C40.6 19 39 16 36 14.6C31.4 18 26.4 18 25 17.8C23.8 19.6 23.2 21.6 23 24Z${ellipse(32, 8.6, 4.4, 3.8)}`;
