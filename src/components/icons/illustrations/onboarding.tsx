/*
 * Draws four larger pictures: a team before a clock, a checklist, a clock face and a gift card.
 * Each has its shapes in a constant that is computed as the module loads, and a component that
 * hands them to the canvas they were written for. Only the team needs more, because its figures
 * come from a canvas of 64 and are scaled and moved into place one by one.
 */
import { G } from '@/components/icons/svg';
import type { DrawingProps } from '@/components/icons/types';
import { Drawing, Shapes } from './Drawing';
import { amber, brown, coral, ground, haze, ink, mist, pale, paper, tan, teal } from './palette';
import { bun, person, shortHair } from './people';
import { bar, box, ellipse, leaf, ring, type Shape, tick } from './shapes';

const clock: Shape[] = [
  {
    d: 'M128 2C178 -2 230 16 256 54C282 94 274 144 238 166C200 184 80 184 44 168C6 146 -2 96 20 58C42 22 84 4 128 2Z',
    fill: pale(250, 170, 40, 20),
  },
  { d: leaf(52, 150, 34, 82, 15), fill: mist },
  { d: leaf(46, 152, 12, 112, 12), fill: haze },
  { d: leaf(228, 150, 246, 82, 15), fill: mist },
  { d: leaf(234, 152, 268, 112, 12), fill: haze },
  { d: ring(140, 78, 52, 19), fill: teal(96, 122, 184, 34), evenOdd: true },
  { d: bar(140, 78, 163, 55, 17), fill: teal(120, 98, 170, 48) },
];
/**
 * Scaling by 1.6 makes a figure's canvas 102.4 wide, while x and y stay in units of the large
 * canvas. The middle figure comes last so that it stands in front, and its lowest point, 79 + 63 *
 * 1.6 = 179.8, just fits into the height of 180. As x also serves as the React key, no two figures
 * may share it.
 */
const team = [
  { x: 28, y: 74, shapes: person(coral(14, 62, 46, 36), shortHair, tan) },
  { x: 152, y: 74, shapes: person(amber(14, 62, 46, 36), bun, brown) },
  { x: 88, y: 79, shapes: person(ink(14, 62, 46, 36), shortHair) },
];

/** A team in front of the mark; 280 wide and 180 high. */
export const WelcomeIllustration = (props: DrawingProps) => (
  <Drawing canvas={[280, 180]} {...props}>
    <Shapes shapes={clock} />
    {team.map(({ x, y, shapes }) => (
      <G key={x} transform={`translate(${x} ${y}) scale(1.6)`}>
        <Shapes shapes={shapes} />
      </G>
    ))}
  </Drawing>
);

const rows = [0, 1, 2, 3];
/**
 * Three of the four rows are ticked, and the amber arc covers three quarters of the ring,
 * clockwise from the top. Its radii, 19.6 and 13.2, are the edges of the haze ring below it, 16.4
 * plus and minus 3.2, so a change to that ring has to be repeated in the arc.
 */
const checklist: Shape[] = [
  ground,
  { d: leaf(150, 136, 172, 78, 14), fill: mist },
  { d: leaf(152, 140, 190, 110, 11), fill: haze },
  { d: box(50, 38, 100, 130, 10), fill: ink(50, 168, 150, 38) },
  { d: box(58, 48, 84, 112, 4), fill: paper },
  { d: box(78, 28, 44, 20, 6), fill: teal(78, 48, 122, 28) },
  { d: ellipse(100, 35, 4), fill: paper },
  { d: rows.map((row) => box(68, 64 + row * 23, 14, 14, 4)).join(''), fill: haze },
  {
    d: rows
      .slice(0, 3)
      .map((row) => tick(73.4, 74 + row * 23, 1.2))
      .join(''),
    fill: teal(68, 140, 90, 60),
  },
  { d: rows.map((row) => box(90, 68.6 + row * 23, row % 2 ? 32 : 42, 5, 2.5)).join(''), fill: mist },
  { d: ellipse(148, 142, 25), fill: paper },
  { d: ring(148, 142, 16.4, 6.4), fill: haze, evenOdd: true },
  { d: 'M148 122.4A19.6 19.6 0 1 1 128.4 142L134.8 142A13.2 13.2 0 1 0 148 128.8Z', fill: amber(130, 160, 166, 124) },
];

/** A list that is nearly done. */
export const ChecklistIllustration = (props: DrawingProps) => (
  <Drawing canvas={200} {...props}>
    <Shapes shapes={checklist} />
  </Drawing>
);

/**
 * The angles of the twelve marks in radians, clockwise from the top, 30 degrees apart.
 */
const minutes = Array.from({ length: 12 }, (_, hour) => (hour * Math.PI) / 6);
/**
 * The amber sector goes from the top to the right, and the long hand points along its end. The
 * short hand stands a little past ten, so the clock shows a quarter past ten.
 */
const quarterHour: Shape[] = [
  {
    d: 'M154 8C208 4 258 30 276 72C294 116 270 164 224 182C176 200 102 200 62 178C20 156 8 108 30 68C52 30 100 12 154 8Z',
    fill: pale(270, 180, 40, 20),
  },
  { d: ellipse(150, 100, 80), fill: ink(94, 156, 206, 44) },
  { d: ellipse(150, 100, 68), fill: paper },
  { d: 'M150 100L150 38A62 62 0 0 1 212 100Z', fill: amber(152, 100, 200, 44) },
  {
    d: minutes
      .map((angle, hour) => {
        // As y grows downwards, the cosine is negated to put hour 0 at the top; hour 3 gives 1,0,
        // the right. Every third mark is longer.
        const [x, y, length] = [Math.sin(angle), -Math.cos(angle), hour % 3 === 0 ? 13 : 7];
        // Marks start at radius 60 and grow inwards, so their outer ends line up: hour 3 runs from
        // x 210 to 197, hour 1 only down to radius 53.
        return bar(150 + x * 60, 100 + y * 60, 150 + x * (60 - length), 100 + y * (60 - length), 3.6);
      })
      .join(''),
    fill: ink(94, 156, 206, 44),
  },
  { d: bar(150, 100, 190, 100, 7), fill: teal(150, 104, 190, 96) },
  { d: bar(150, 100, 128, 83, 7), fill: teal(150, 100, 128, 83) },
  { d: ellipse(150, 100, 8), fill: coral(142, 108, 158, 92) },
];

/** A clock with its first quarter of an hour marked; 300 wide and 200 high. */
export const QuarterHourIllustration = (props: DrawingProps) => (
  <Drawing canvas={[300, 200]} {...props}>
    <Shapes shapes={quarterHour} />
  </Drawing>
);

/**
 * The ribbon's two bands cross at 123,29, where both leaves of the bow begin and the knot sits, so
 * these move together. The stars use relative commands after their first point, which lets one
 * text serve both places.
 */
const giftCard: Shape[] = [
  {
    d: [28, 172].map((x) => `M${x} 18l3.4 9 9 3.4 -9 3.4 -3.4 9 -3.4 -9 -9 -3.4 9 -3.4z`).join(''),
    fill: amber(20, 44, 180, 18),
  },
  { d: [14, 186].map((x) => ellipse(x, 54, 2.6)).join(''), fill: mist },
  { d: box(50, 8, 100, 62, 8), fill: teal(52, 70, 148, 8) },
  { d: ring(74, 50, 8, 3.4), fill: paper, evenOdd: true },
  { d: bar(74, 50, 77.6, 46.4, 3), fill: paper },
  { d: box(118, 8, 10, 62) + box(50, 25, 100, 8), fill: amber(50, 70, 150, 8) },
  { d: `${leaf(123, 29, 100, 14, 11)}${leaf(123, 29, 146, 14, 11)}`, fill: coral(100, 30, 146, 12) },
  { d: ellipse(123, 29, 5), fill: coral(118, 34, 128, 24) },
];

/** A gift card, for dark ground; 200 wide and 75 high. */
export const GiftCardIllustration = (props: DrawingProps) => (
  <Drawing canvas={[200, 75]} {...props}>
    <Shapes shapes={giftCard} />
  </Drawing>
);
