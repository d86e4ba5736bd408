import { type ReactNode, useId } from 'react';
import Svg, { Defs, LinearGradient, Path, Stop } from '@/components/icons/svg';
import type { DrawingProps } from '@/components/icons/types';
import type { Gradient, Shape } from './shapes';

interface Props extends DrawingProps {
  /** The size that it is laid out for. */
  canvas: number | readonly [width: number, height: number];
  children: ReactNode;
}

/** A picture with colours of its own: a tint changes nothing. */
export function Drawing({ canvas, children, ...props }: Props) {
  const [width, height] = typeof canvas === 'number' ? [canvas, canvas] : canvas;
  return (
    <Svg width={width} height={height} fill="none" viewBox={`0 0 ${width} ${height}`} {...props}>
      {children}
    </Svg>
  );
}

/** Areas, each over the ones before it. */
export function Shapes({ shapes }: { shapes: readonly Shape[] }) {
  const id = useId();
  return (
    <>
      <Defs>
        {shapes.map(
          ({ fill }, index) => typeof fill === 'object' && <Fill key={index} id={`${id}${index}`} {...fill} />,
        )}
      </Defs>
      {shapes.map(({ d, fill, opacity, evenOdd }, index) => (
        <Path
          key={index}
          d={d}
          fill={typeof fill === 'object' ? `url(#${id}${index})` : fill}
          opacity={opacity}
          fillRule={evenOdd ? 'evenodd' : undefined}
        />
      ))}
    </>
  );
}

const Fill = ({ id, colors, line: [x1, y1, x2, y2], stop = 1 }: Gradient & { id: string }) => (
  <LinearGradient id={id} gradientUnits="userSpaceOnUse" x1={x1} y1={y1} x2={x2} y2={y2}>
    <Stop offset={0} stopColor={colors[0]} />
    <Stop offset={stop} stopColor={colors[1]} />
  </LinearGradient>
);
