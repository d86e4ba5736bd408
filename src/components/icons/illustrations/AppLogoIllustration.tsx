import type { DrawingProps } from '@/components/icons/types';
import { Drawing, Shapes } from './Drawing';
import { bar, box, type Shape } from './shapes';

const CENTER = 44.55;

/** An upright ring that is open where its hand points, as an area. */
function openRing(): string {
  const edge = (rx: number, ry: number, endDegrees: number) => {
    const end = (endDegrees * Math.PI) / 180;
    return {
      radii: `${rx} ${ry}`,
      start: `${CENTER + rx} ${CENTER}`,
      end: `${(CENTER + rx * Math.cos(end)).toFixed(2)} ${(CENTER + ry * Math.sin(end)).toFixed(2)}`,
    };
  };
  // Their ends lie opposite each other, so that the line ends square to its way.
  const [outer, inner] = [edge(20.3, 30.65, -70.4), edge(13.1, 23.45, -74.3)];
  return [
    `M${outer.start}`,
    `A${outer.radii} 0 1 1 ${outer.end}`,
    `A3.6 3.6 0 0 1 ${inner.end}`,
    `A${inner.radii} 0 1 0 ${inner.start}`,
    `A3.6 3.6 0 0 1 ${outer.start}Z`,
  ].join('');
}

const shapes: Shape[] = [
  {
    d: box(2, 2, 85.1, 85.1, 21.2),
    fill: { colors: ['#0c4a57', '#0b7285'], line: [32.032, 80.592, 32.032, 1.68] },
    evenOdd: true,
  },
  { d: openRing() + bar(CENTER, CENTER, 56.6, 26.6, 7.2), fill: '#fff' },
];

/** The app's logo: a ring with a clock hand on a tile. */
export const AppLogoIllustration = (props: DrawingProps) => (
  <Drawing canvas={89.5} {...props}>
    <Shapes shapes={shapes} />
  </Drawing>
);
