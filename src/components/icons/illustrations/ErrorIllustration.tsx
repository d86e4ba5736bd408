/*
 * Draws a window with a broken clock and a warning sign on a canvas of 200, from a list of shapes
 * that is built once as the module loads.
 */
import type { DrawingProps } from '@/components/icons/types';
import { Drawing, Shapes } from './Drawing';
import { amber, coral, ground, haze, ink, mist, paper, teal } from './palette';
import { bar, box, ellipse, leaf, ring, type Shape } from './shapes';

/**
 * Runs from back to front. The coral hand lies near the bottom of the ring's hole, from 88,112.4
 * to 104.6,106.4, while the ring's centre is at 92,98, so it no longer hangs on the clock. The
 * paper triangle is larger than the amber one above it and leaves a white rim. The exclamation
 * mark joins its bar and dot in one path, and so in one fill.
 */
const shapes: Shape[] = [
  ground,
  { d: leaf(44, 140, 20, 82, 14), fill: mist },
  { d: leaf(42, 146, 10, 116, 11), fill: haze },
  { d: box(36, 44, 128, 104, 10), fill: paper },
  { d: 'M36 54C36 48.4 40.4 44 46 44L154 44C159.6 44 164 48.4 164 54L164 62L36 62Z', fill: ink(40, 62, 160, 44) },
  { d: ellipse(47, 53, 3), fill: coral(44, 56, 50, 50) },
  { d: ellipse(57, 53, 3), fill: amber(54, 56, 60, 50) },
  { d: ellipse(67, 53, 3), fill: teal(64, 56, 70, 50) },
  { d: ring(92, 98, 24, 8), fill: teal(68, 124, 116, 74), evenOdd: true },
  { d: bar(88, 112.4, 104.6, 106.4, 7), fill: coral(86, 116, 106, 102) },
  { d: box(50, 134, 62, 4.6, 2.3), fill: haze },
  {
    d: 'M148.4 112.6C150.4 109 155.6 109 157.6 112.6L180.4 153C182.4 156.6 179.8 161 175.8 161L130.2 161C126.2 161 123.6 156.6 125.6 153Z',
    fill: paper,
  },
  {
    d: 'M150 120C151.4 117.6 154.6 117.6 156 120L173.6 151C174.8 153.2 173.2 156 170.6 156L135.4 156C132.8 156 131.2 153.2 132.4 151Z',
    fill: amber(132, 156, 170, 120),
  },
  { d: bar(153, 130.6, 153, 140, 4.4) + ellipse(153, 148.4, 2.6), fill: ink(150, 150, 156, 130) },
];

/** The mark has lost its hand. */
export const ErrorIllustration = (props: DrawingProps) => (
  <Drawing canvas={200} {...props}>
    <Shapes shapes={shapes} />
  </Drawing>
);
