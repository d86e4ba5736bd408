import type { DrawingProps } from '@/components/icons/types';
import { Drawing, Shapes } from './Drawing';
import { haze, ink, mist, pale, paper, teal } from './palette';
import { bar, box, ellipse, type Gradient, leaf, ring, type Shape, stitches, tick } from './shapes';

const backdrop: Shape = {
  d: 'M92 6C122 4 148 14 162 38C176 62 178 92 168 118C158 146 132 168 100 173C68 178 34 170 18 146C2 122 4 92 14 66C24 40 46 8 92 6Z',
  fill: pale(160, 160, 30, 20),
};

const veins = { fill: paper, opacity: 0.5, evenOdd: true };
const plant: Shape[] = [
  { d: leaf(122, 104, 170, 66, 22), fill: haze, evenOdd: true },
  { d: bar(126, 101, 164, 70.5, 1), ...veins },
  { d: leaf(118, 102, 160, 22, 30), fill: mist, evenOdd: true },
  { d: bar(121, 96, 156.6, 28.6, 1.2), ...veins },
  { d: leaf(112, 96, 128, 10, 22), fill: haze, evenOdd: true },
  { d: bar(113, 90, 126.8, 17, 1), ...veins },
  { d: leaf(124, 110, 168, 96, 13), fill: mist, evenOdd: true },
];

interface SheetColors {
  silhouette: (...line: Gradient['line']) => Gradient;
  tick: (...line: Gradient['line']) => Gradient;
  /** The rows that are ticked. */
  ticked: number[];
}

const rows = [0, 1, 2, 3];
const faint = { fill: paper, opacity: 0.6 };

/** A profile with a photo, some text and a list to tick off; 100 wide and 140.2 high. */
const sheet = (x: number, y: number, { silhouette, tick: tickColor, ticked }: SheetColors): Shape[] => {
  const rowAt = (row: number) => y + 64 + row * 17.5;
  return [
    { d: box(x, y, 100, 140.2, 6), fill: mist },
    { d: box(x + 4, y + 4, 92, 132.2, 3), fill: haze },
    { d: box(x + 11, y + 12, 36, 40, 2), fill: paper, opacity: 0.78 },
    { d: ellipse(x + 29, y + 27, 6.8, 7.8), fill: silhouette(x + 24, y + 20, x + 34, y + 34) },
    {
      d: `M${x + 14} ${y + 52}C${x + 14} ${y + 41} ${x + 21} ${y + 37.6} ${x + 29} ${y + 37.6}C${x + 37} ${y + 37.6} ${x + 44} ${y + 41} ${x + 44} ${y + 52}Z`,
      fill: silhouette(x + 18, y + 38, x + 40, y + 52),
    },
    { d: [16, 25, 34, 43].map((line, at) => box(x + 54, y + line, at === 3 ? 20 : 34, 3.6, 1.8)).join(''), ...faint },
    ...rows.flatMap((row): Shape[] => [
      { d: box(x + 12, rowAt(row), 10, 10, 2), ...faint },
      { d: box(x + 29, rowAt(row) + 3.2, 58 - 7 * (row % 2), 3.6, 1.8), ...faint },
    ]),
    ...ticked.map((row): Shape => {
      const [left, top] = [x + 12, rowAt(row)];
      return { d: tick(left + 4.3, top + 7.4, 0.9), fill: tickColor(left, top, left + 12, top + 9) };
    }),
  ];
};

const briefcase: Shape[] = [
  { d: box(96, 113, 72, 48, 7), fill: { ...teal(112, 112, 150, 166), stop: 0.71 } },
  {
    d: stitches(99.8, 141, 99.8, 155, 4) + stitches(164.2, 141, 164.2, 155, 4) + stitches(104, 157.5, 161, 157.5, 14),
    fill: paper,
  },
  { d: box(116, 103, 6, 9), fill: ink(116, 100, 122, 113) },
  { d: box(142, 103, 6, 9), fill: ink(142, 100, 148, 113) },
  { d: 'M116 103.6C116 99.4 118.6 97 122.4 97L141.6 97C145.4 97 148 99.4 148 103.6Z', fill: teal(116, 97, 148, 104) },
  { d: bar(122, 99.4, 136, 99.4, 1.1), fill: paper },
  { d: box(113.6, 109, 10.8, 6, 2), fill: ink(114, 110, 125, 115) },
  { d: box(139.6, 109, 10.8, 6, 2), fill: ink(140, 110, 151, 115) },
  {
    d: 'M96 120C96 116 99 113 103 113L161 113C165 113 168 116 168 120L168 130C168 133.4 166 135.4 163 136.2C142 141.4 122 141.4 101 136.2C98 135.4 96 133.4 96 130Z',
    fill: teal(132, 142, 128, 116),
  },
  { d: stitches(101.6, 132.6, 122.6, 136.4, 6) + stitches(141.4, 136.4, 162.4, 132.6, 6), fill: paper },
  { d: box(126.6, 131, 10.8, 13, 2.6), fill: ink(127, 131, 138, 144) },
];

const lens: Shape[] = [
  { d: bar(46, 141, 27.5, 160, 8.4), fill: ink(44, 140, 28, 162) },
  { d: ellipse(62, 124, 19), fill: paper, opacity: 0.5 },
  { d: ring(62, 124, 20.4, 4.8), fill: ink(48, 108, 78, 142), evenOdd: true },
  {
    d: `M44 116.4C46.6 110.4 51.6 106.4 57.6 105.2L57.9 106.4C52.4 107.6 47.6 111.4 45.2 116.9Z${bar(41.4, 143.2, 30, 155, 1.3)}`,
    fill: paper,
  },
];

const shapes = [
  backdrop,
  ...plant,
  ...sheet(18, 11, { silhouette: ink, tick: ink, ticked: [3] }),
  ...sheet(25.5, 18.9, { silhouette: teal, tick: teal, ticked: rows }),
  ...briefcase,
  ...lens,
];

/** Profiles of jobs, a briefcase and a hand lens. */
export const EmptyJobsIllustration = (props: DrawingProps) => (
  <Drawing canvas={180} {...props}>
    <Shapes shapes={shapes} />
  </Drawing>
);
