/*
 * Draws four pictures for steps of an account's verification out of two base scenes, a letter and
 * a padlock. Each export spreads one scene into a new list and adds what sets it apart, a paper
 * plane or a badge, at the end so that it lies in front.
 */
import type { DrawingProps } from '@/components/icons/types';
import { Drawing, Shapes } from './Drawing';
import { amber, badge, coral, ground, haze, ink, mist, paper, teal } from './palette';
import { bar, box, ellipse, leaf, ring, type Shape, stitches } from './shapes';

const CANVAS = 200;

/** A letter that comes out of its envelope, the app's mark on it. */
const letter: Shape[] = [
  ground,
  { d: leaf(46, 150, 22, 92, 14), fill: mist },
  { d: leaf(44, 156, 10, 126, 11), fill: haze },
  { d: box(42, 82, 116, 78, 9), fill: ink(60, 160, 130, 84) },
  { d: box(58, 40, 84, 100, 6), fill: paper },
  { d: ring(100, 67, 12.5, 5), fill: teal(88, 80, 112, 56), evenOdd: true },
  { d: bar(100, 67, 105, 62, 4.4), fill: teal(88, 80, 112, 56) },
  { d: box(72, 92, 56, 4.6, 2.3) + box(72, 102, 42, 4.6, 2.3), fill: haze },
  {
    d: 'M42 91L94 127C97.6 129.6 102.4 129.6 106 127L158 91L158 151C158 156 154 160 149 160L51 160C46 160 42 156 42 151Z',
    fill: teal(60, 164, 140, 96),
  },
  {
    d: 'M45.4 157.6L91 122.6C96.4 118.6 103.6 118.6 109 122.6L154.6 157.6C153 159.2 151 160 149 160L51 160C49 160 47 159.2 45.4 157.6Z',
    fill: '#3BA0B2',
  },
];

/**
 * The trail is made in two pieces so that it can bend. With a count of 1, stitches() draws a
 * single dash over the full length, here from 157,45 to 163,41.
 */
const plane: Shape[] = [
  { d: stitches(143, 62, 155, 48, 3) + stitches(157, 45, 163, 41, 1), fill: mist },
  { d: 'M186 20L150 33L161.4 39.4Z', fill: amber(150, 36, 186, 20) },
  { d: 'M186 20L161.4 39.4L163.6 51L169.6 44Z', fill: coral(162, 50, 186, 20) },
  { d: 'M186 20L169.6 44L179 49Z', fill: amber(172, 48, 186, 20) },
];

/**
 * The input field lies across the foot of the lock. Its three dots are 17 apart, with an amber
 * cursor after them, and they keep to the left because the badge later covers the field from about
 * x 128.
 */
const padlock: Shape[] = [
  ground,
  { d: leaf(150, 148, 178, 96, 14), fill: mist },
  { d: leaf(152, 152, 188, 128, 11), fill: haze },
  {
    d: 'M68 84L68 66C68 46 82 34 100 34C118 34 132 46 132 66L132 84L119 84L119 66C119 54 111 47 100 47C89 47 81 54 81 66L81 84Z',
    fill: ink(70, 84, 130, 36),
  },
  { d: box(54, 78, 92, 74, 14), fill: teal(60, 154, 140, 80) },
  { d: ring(100, 108, 12.5, 5), fill: paper, evenOdd: true },
  { d: bar(100, 108, 105, 103, 4.4), fill: paper },
  { d: box(38, 136, 124, 32, 16), fill: ink(50, 168, 150, 138) },
  { d: [60, 77, 94].map((x) => ellipse(x, 152, 5)).join(''), fill: paper },
  { d: box(106, 143, 3, 18, 1.5), fill: amber(106, 160, 109, 143) },
];

/**
 * Called once per picture as the module loads; the function it returns is the component.
 */
const drawing = (shapes: Shape[]) => (props: DrawingProps) => (
  <Drawing canvas={CANVAS} {...props}>
    <Shapes shapes={shapes} />
  </Drawing>
);

export const VerifyEmailIllustration = drawing([...letter, ...plane]);
/**
 * The colour family itself is passed, not a gradient, because badge() works out the line from its
 * own centre: here from 138,162 to 166,134.
 */
export const VerificationSuccessIllustration = drawing([...letter, ...badge(152, 148, 'tick', teal)]);
export const VerificationFailedIllustration = drawing([...letter, ...badge(152, 148, 'cross', coral)]);
export const PasswordChangedIllustration = drawing([...padlock, ...badge(152, 152, 'tick', teal)]);
