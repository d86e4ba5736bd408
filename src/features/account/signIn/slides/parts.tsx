import type { ReactNode } from 'react';
import Svg, { Circle, G, Path, Rect, Text, TSpan } from '@/components/icons/svg';
import { avatarColors, colors, type FontWeight, fontWeightStyle } from '@/components/theme';

export interface SceneProps {
  width: number;
  height: number;
}

/** A piece of the app as a picture, sharp at any size. */
export const Scene = ({ width, height, children }: SceneProps & { children: ReactNode }) => (
  <Svg width={width} height={height} viewBox="0 0 360 350" style={english} aria-hidden>
    {children}
  </Svg>
);

/** Its words begin on the left in every language. */
const english = { direction: 'ltr' } as const;

interface BoxProps {
  x: number;
  y: number;
  width: number;
  height: number;
}

const SHADOW_STEPS = [22, 16, 11, 7, 3];

/** A white card over its soft shadow. */
export const Card = ({ x, y, width, height }: BoxProps) => (
  <>
    {SHADOW_STEPS.map((spread) => (
      <Rect
        key={spread}
        x={x - spread / 2}
        y={y + 10 - spread / 2}
        width={width + spread}
        height={height + spread}
        rx={16 + spread / 2}
        fill={colors.secondary}
        opacity={0.05}
      />
    ))}
    <Rect x={x} y={y} width={width} height={height} rx={16} fill={colors.white} />
  </>
);

interface WordsProps {
  x: number;
  /** The line that the letters stand on. */
  y: number;
  size?: number;
  weight?: FontWeight;
  color?: string;
  /** Which part of the words stands at `x`. */
  anchor?: 'start' | 'middle' | 'end';
  children: ReactNode;
}

export const Words = ({ size = 15, weight = 'regular', color = colors.text, anchor, ...props }: WordsProps) => (
  <Text {...fontOf(weight)} {...props} fontSize={size} fill={color} textAnchor={anchor} />
);

/** Hours and minutes with their quiet units. */
export const Time = ({ hours, minutes, unit, ...words }: Omit<WordsProps, 'children'> & TimeProps) => (
  <Words weight="semibold" anchor="end" {...words}>
    {hours}
    <TSpan {...fontOf('medium')} fontSize={unit}>{`h `}</TSpan>
    {minutes}
    <TSpan {...fontOf('medium')} fontSize={unit}>
      m
    </TSpan>
  </Words>
);

interface TimeProps {
  hours: string;
  minutes: string;
  /** The size of the letters. */
  unit: number;
}

interface PersonProps {
  x: number;
  y: number;
  name: string;
  color: (typeof avatarColors)[number];
  /** The ring of somebody who is clocked in. */
  ring?: boolean;
}

/** An avatar around its point, and the name beside it. */
export const Person = ({ x, y, name, color, ring }: PersonProps) => (
  <>
    {ring && <Circle cx={x} cy={y} r={16} fill="none" stroke={colors.highlight} strokeWidth={2} />}
    <Circle cx={x} cy={y} r={13} fill={color} />
    <Words x={x} y={y + 3.7} size={10.5} weight="bold" color={colors.white} anchor="middle">
      {name.slice(0, 2)}
    </Words>
    <Words x={x + 25} y={y + 5.5} size={16} weight="semibold">
      {name}
    </Words>
  </>
);

/** The ring with the hand around its point. */
export const Mark = ({ x, y, radius, width, color = colors.highlight }: MarkProps) => (
  <G fill="none" stroke={color} strokeWidth={width} strokeLinecap="round">
    <Circle cx={x} cy={y} r={radius} />
    <Path d={`M${x} ${y}l${radius * 0.7} ${-radius * 0.7}`} />
  </G>
);

interface MarkProps {
  x: number;
  y: number;
  radius: number;
  width: number;
  color?: string;
}

export const Pill = ({ label, filled, ...box }: BoxProps & { label: string; filled?: boolean }) => (
  <>
    <Rect
      {...box}
      rx={box.height / 2}
      fill={filled ? colors.highlight : colors.white}
      stroke={filled ? colors.highlight : colors.borderLight}
    />
    <Words
      x={box.x + box.width / 2}
      y={box.y + box.height / 2 + 5.2}
      weight="semibold"
      color={filled ? colors.white : colors.text}
      anchor="middle"
    >
      {label}
    </Words>
  </>
);

/** Lines between the rows of a list. */
export const Rule = ({ x, y, width }: Omit<BoxProps, 'height'>) => (
  <Rect x={x} y={y} width={width} height={1} fill={colors.borderLight} />
);

function fontOf(weight: FontWeight) {
  const { fontFamily, fontWeight } = fontWeightStyle(weight);
  return { fontFamily, fontWeight };
}
