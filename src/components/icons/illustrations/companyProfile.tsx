/*
 * Builds three lookup tables of small round pictures, in which ids of roles, interests and groups
 * of industries lead to components. A shared helper turns a list of shapes into such a component
 * and puts the same pale disc behind it. The tables call the helper while the module loads, so
 * paths and gradients are computed once, and a render only adds the disc and passes on the
 * caller's props. Lists run from back to front, so a new detail belongs after whatever it should
 * cover. The entries are components, not elements, and still have to be rendered.
 */
import type { DrawingProps } from '@/components/icons/types';
import { Drawing, Shapes } from './Drawing';
import { amber, brown, coral, haze, ink, mist, pale, paper, tan, teal } from './palette';
import { bun, person, shortHair } from './people';
import { bar, box, ellipse, ring, type Shape, stitches, tick } from './shapes';

/**
 * The side of the square that the coordinates below are written for. It has to stay equal to the
 * canvas that person() draws on, because the role pictures mix its figures with clothes and tools
 * placed by hand, such as the tie that starts at y 43 below the neck. Another value here would not
 * rescale the shapes, only the area they are placed in.
 */
const CANVAS = 64;

/**
 * Works in two steps: the outer call takes the shapes while the tables are built, and the function
 * it returns is the component. The disc is declared further down, which works because it is read
 * only when a component renders, long after the module has loaded. It goes first in the list so
 * that the other shapes lie on it. The spread makes a new list and leaves the given one as it is.
 */
const drawing = (shapes: Shape[]) => (props: DrawingProps) => (
  <Drawing canvas={CANVAS} {...props}>
    <Shapes shapes={[disc, ...shapes]} />
  </Drawing>
);

/**
 * A radius of 31 around the centre of the canvas leaves a margin of 1 on each side, from 1 to 63.
 * The gradient starts at the lower right and ends at the upper left, so the lighter colour of the
 * pair is at the top, as in most shapes here.
 */
const disc: Shape = { d: ellipse(32, 32, 31), fill: pale(54, 54, 12, 10) };

/** Somebody's role at work, by its id. */
export const roleIllustrations = {
  owner: drawing([
    ...person(ink(14, 62, 46, 36), shortHair),
    { d: 'M26.6 37.4L32 44L37.4 37.4L40 38L34 56L30 56L24 38Z', fill: paper },
    { d: 'M30.2 43L33.8 43L35.4 57L32 61L28.6 57Z', fill: amber(29, 60, 35, 43) },
  ]),
  manager: drawing([
    ...person(teal(14, 62, 46, 36), bun, brown),
    { d: box(34, 40, 19, 22, 2.4), fill: ink(34, 62, 53, 40) },
    { d: box(36.4, 43.4, 14.2, 16.4, 1), fill: paper },
    { d: box(39.6, 38.4, 7.8, 4, 1.6), fill: amber(40, 42, 47, 38) },
    { d: [47, 51, 55].map((y) => box(39, y, 9, 1.6, 0.8)).join(''), fill: mist },
  ]),
  employee: drawing([
    ...person(coral(14, 62, 46, 36), shortHair, tan),
    { d: 'M20.6 18.4C20.6 10.6 25.6 6 32 6C38.4 6 43.4 10.6 43.4 18.4Z', fill: amber(22, 18, 42, 6) },
    { d: box(18, 16.8, 28, 3.4, 1.7) + box(30, 4.6, 4, 9, 1.6), fill: amber(42, 20, 22, 8) },
    { d: 'M19 40.4L23 38L26 62.4L21 61Z', fill: amber(20, 62, 24, 38) },
    { d: 'M45 40.4L41 38L38 62.4L43 61Z', fill: amber(44, 62, 40, 38) },
  ]),
  freelancer: drawing([
    ...person(amber(14, 62, 46, 36), bun),
    { d: box(19, 41.6, 26, 17, 2), fill: ink(20, 60, 44, 42) },
    { d: box(15, 57, 34, 3.2, 1.6), fill: mist },
    { d: ring(32, 50, 3.4, 1.6), fill: paper, evenOdd: true },
  ]),
};

/**
 * Three panels of a folded map. Neighbours share an edge, at x 24.6 and at x 39.4, and each panel
 * is 28 high at both of its sides. The slopes alternate: the top edge goes from 27 up to 22, back
 * down to 27 and up to 22 again, which together with the lighter middle panel makes the folds
 * visible. Moving a shared edge means changing both panels, or a gap opens between them.
 */
const folds: Shape[] = [
  { d: 'M12 27L24.6 22L24.6 50L12 55Z', fill: mist },
  { d: 'M24.6 22L39.4 27L39.4 55L24.6 50Z', fill: paper },
  { d: 'M39.4 27L52 22L52 50L39.4 55Z', fill: mist },
];
/**
 * The outline starts and ends at the tip, 32,47, and its round head is widest at y 25.4, from x
 * 20.6 to 43.4. That makes 32,25.4 the centre of the head, where the gps picture puts the paper
 * dial and the start of the hand. Those numbers have to move together with this path.
 */
const pin =
  'M32 47C26 39 20.6 33.4 20.6 25.4C20.6 18.8 25.6 14 32 14C38.4 14 43.4 18.8 43.4 25.4C43.4 33.4 38 39 32 47Z';

/** What the owner wants to do with the app, by its id. */
export const interestIllustrations = {
  gps: drawing([
    ...folds,
    { d: stitches(17, 46, 28, 44, 4), fill: teal(17, 46, 28, 44) },
    { d: pin, fill: coral(22, 46, 42, 14) },
    { d: ellipse(32, 25.4, 6.4), fill: paper },
    { d: bar(32, 25.4, 34.6, 22.8, 2), fill: coral(32, 26, 35, 22) },
  ]),
  'photo-clock-in': drawing([
    { d: 'M22 20L25.4 15L38.6 15L42 20Z', fill: ink(22, 20, 42, 15) },
    { d: box(10, 19.4, 44, 31, 5), fill: teal(12, 52, 50, 20) },
    { d: box(14, 23.4, 6, 3.4, 1.7), fill: amber(14, 27, 20, 23) },
    { d: ellipse(32, 35, 12.4), fill: paper },
    { d: ring(32, 35, 8.2, 2.8), fill: ink(24, 44, 40, 26), evenOdd: true },
    { d: bar(32, 35, 35.4, 31.6, 2.4), fill: coral(32, 35, 36, 31) },
  ]),
  'time-off': drawing([
    { d: ellipse(46, 17, 7), fill: amber(41, 23, 51, 11) },
    {
      d: 'M5.6 48C14 43.4 22 47 32 44.6C42 42 50 44 58.4 48C53 57.4 43.4 63 32 63C20.6 63 11 57.4 5.6 48Z',
      fill: amber(10, 62, 50, 44),
    },
    { d: bar(30.4, 24, 35.4, 50, 2), fill: ink(30, 24, 36, 50) },
    { d: 'M10.4 32C11.6 20.4 20 12.6 29 12C38 11.6 46 17.4 49.4 27.4Z', fill: coral(14, 32, 44, 12) },
    { d: 'M22.6 30.2C22 21 24.6 14.4 29 12C33.6 14 37.4 20 38 28.4Z', fill: paper },
    { d: bar(15, 51, 24, 47.6, 3) + bar(24, 47.6, 29, 51, 3), fill: teal(15, 51, 29, 47) },
  ]),
  scheduling: drawing([
    { d: box(12, 15, 40, 36, 5), fill: paper },
    { d: 'M12 20C12 17 14 15 17 15L47 15C50 15 52 17 52 20L52 25L12 25Z', fill: teal(14, 26, 50, 14) },
    { d: box(20, 11, 3.6, 8, 1.8) + box(40.4, 11, 3.6, 8, 1.8), fill: ink(20, 19, 44, 11) },
    { d: [17, 26.4, 35.8].map((x) => box(x, 29.4, 6.4, 6.4, 1.6)).join('') + box(17, 39, 6.4, 6.4, 1.6), fill: haze },
    { d: box(26.4, 39, 6.4, 6.4, 1.6), fill: amber(26, 46, 33, 39) },
    { d: ellipse(45, 45, 11), fill: paper },
    { d: ring(45, 45, 7.6, 2.8), fill: teal(37, 53, 53, 37), evenOdd: true },
    { d: bar(45, 45, 48, 42, 2.4), fill: coral(45, 45, 48, 42) },
  ]),
};

/** The groups of industries, by their ids. */
export const industryIllustrations = {
  trades: drawing([
    { d: bar(20, 47, 40, 25, 6), fill: amber(20, 48, 40, 24) },
    { d: 'M31 17.4L38 12L53 25.4L47.6 32.6L43.6 29L40 30.4L33.4 24.4L34.6 20.6Z', fill: ink(32, 30, 52, 14) },
    { d: bar(25, 23.4, 45, 46, 5.4), fill: teal(24, 22, 46, 48) },
    {
      d: 'M16 12.6L22.6 18.4L22 22.4L18 23L11.6 17.4C9.6 23 11.4 28 16 30C20.4 31.8 26 30 28 25.6C30 21 28 15.4 23.6 13C21 11.6 18.4 11.6 16 12.6Z',
      fill: teal(12, 30, 28, 12),
    },
  ]),
  construction: drawing([
    { d: box(14, 27, 17, 28, 1.6), fill: teal(14, 55, 31, 27) },
    { d: box(31, 35, 17, 20, 1.6), fill: ink(31, 55, 48, 35) },
    { d: [32, 39, 46].flatMap((y) => [box(17.6, y, 3.6, 4, 0.6), box(23.8, y, 3.6, 4, 0.6)]).join(''), fill: paper },
    { d: [40, 47].flatMap((y) => [box(34.6, y, 3.6, 4, 0.6), box(40.8, y, 3.6, 4, 0.6)]).join(''), fill: mist },
    { d: box(50, 13, 3.4, 42, 1), fill: amber(50, 55, 54, 13) },
    { d: box(22, 15.4, 34, 3.4, 1.2) + bar(51.6, 10, 40, 16, 1.4), fill: amber(22, 19, 56, 12) },
    { d: box(27, 18, 1.2, 5) + box(24.4, 22.4, 6.4, 3.4, 0.8), fill: coral(24, 26, 31, 18) },
    { d: box(9, 54, 46, 2.6, 1.3), fill: mist },
  ]),
  retail: drawing([
    { d: box(14, 27, 36, 26, 2), fill: paper },
    { d: box(18.6, 34, 11, 19, 1), fill: ink(18, 53, 30, 34) },
    { d: box(33.4, 34, 12.4, 10.4, 1), fill: mist },
    { d: box(12, 15, 40, 8, 2), fill: teal(12, 23, 52, 14) },
    { d: [0, 2, 4].map((at) => `M${12 + at * 8} 22h8v6a4 4 0 0 1 -8 0z`).join(''), fill: coral(12, 32, 52, 22) },
    { d: [1, 3].map((at) => `M${12 + at * 8} 22h8v6a4 4 0 0 1 -8 0z`).join(''), fill: haze },
    { d: box(10, 52, 44, 2.6, 1.3), fill: mist },
  ]),
  tech: drawing([
    { d: box(13, 17, 38, 27, 3), fill: ink(14, 44, 50, 18) },
    { d: box(16, 20, 32, 21, 1.2), fill: teal(16, 41, 48, 20) },
    {
      d:
        bar(25, 27, 21.4, 30.5, 2) +
        bar(21.4, 30.5, 25, 34, 2) +
        bar(39, 27, 42.6, 30.5, 2) +
        bar(42.6, 30.5, 39, 34, 2),
      fill: paper,
    },
    { d: bar(34, 25.4, 30, 35.6, 2), fill: amber(30, 36, 34, 25) },
    { d: box(7.6, 44, 48.8, 4.6, 2.3), fill: mist },
  ]),
  other: drawing([
    { d: box(14, 14, 16, 16, 4), fill: teal(14, 30, 30, 14) },
    { d: ellipse(42, 22, 8.6), fill: coral(34, 30, 50, 14) },
    { d: 'M22 33.4L31 49.4L13 49.4Z', fill: amber(13, 50, 30, 34) },
    { d: box(34, 34, 16, 16, 4), fill: ink(34, 50, 50, 34) },
    { d: tick(40.6, 44.6, 0.9), fill: paper },
  ]),
};
