import type { DrawingProps } from '@/components/icons/types';
import { Drawing, Shapes } from './Drawing';
import { bar, box, type Shape } from './shapes';

const CENTER = 44.55;

/** An upright ring with a gap before its right end, as an area. */
function openRing(): string {
  const [outer, inner] = [
    [20.3, 30.65],
    [13.1, 23.45],
  ] as const;
  const point = ([rx, ry]: readonly [number, number], degrees: number) => {
    const angle = (degrees * Math.PI) / 180;
    return `${(CENTER + rx * Math.cos(angle)).toFixed(2)} ${(CENTER + ry * Math.sin(angle)).toFixed(2)}`;
  };
  const [start, end] = [-22, -68];
  return [
    `M${point(outer, start)}`,
    `A${outer.join(' ')} 0 1 1 ${point(outer, end)}`,
    `A3.6 3.6 0 0 1 ${point(inner, end)}`,
    `A${inner.join(' ')} 0 1 0 ${point(inner, start)}`,
    `A3.6 3.6 0 0 1 ${point(outer, start)}Z`,
  ].join('');
}

const shapes: Shape[] = [
  {
    d: box(2, 2, 85.1, 85.1, 21.2),
    fill: { colors: ['#0c4a57', '#0b7285'], line: [32.032, 80.592, 32.032, 1.68] },
    evenOdd: true,
  },
  { d: openRing() + bar(CENTER, CENTER, 50.4, 33.6, 6.4), fill: '#fff' },
];

/** The app's logo: a ring with a clock hand on a tile. */
export const AppLogoIllustration = (props: DrawingProps) => (
  <Drawing canvas={89.5} {...props}>
    <Shapes shapes={shapes} />
  </Drawing>
);
