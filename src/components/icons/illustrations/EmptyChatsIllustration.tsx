import { type ReactNode, useId } from 'react';
import { Circle, ClipPath, Defs, G, Mask, Rect } from '@/components/icons/svg';
import type { DrawingProps } from '@/components/icons/types';
import { Drawing, Shapes } from './Drawing';
import { brown, ink, mist, pale, paper, tan, teal } from './palette';
import { bar, box, ellipse, type Shape } from './shapes';

const CANVAS = 116;
const OUTER = 19.4;
const INNER = 17.6;

const backdrop: Shape = {
  d: 'M58 0C77 0 91 7 100 19C109 31 114 46 113 62C112 80 104 96 89 105C74 114 52 115 35 109C17 103 4 90 2 72C0 56 8 46 12 33C17 16 36 0 58 0Z',
  fill: pale(102, 104, 22, 12),
};

/** The portraits lie around the middle of their badges. */
const white: Shape = { d: ellipse(0, 0, 19), fill: paper };
const shoulders = 'M-17 22C-17 11 -10 8 -4 7L4 7C10 8 17 11 17 22Z';
const neck = 'M-3.6 2L3.6 2L3.6 8C3.6 10.6 -3.6 10.6 -3.6 8Z';
const head = ellipse(0, -3, 6.2, 7.4);

const man: Shape[] = [
  white,
  { d: shoulders, fill: teal(-14, 20, 12, 6) },
  { d: neck, fill: brown(0, 2, 0, 10) },
  { d: ellipse(-6.4, -2.4, 1.5, 2), fill: brown(-8, -3, -5, -1) },
  { d: ellipse(6.4, -2.4, 1.5, 2), fill: brown(5, -3, 8, -1) },
  { d: head, fill: brown(-3, -9, 5, 5) },
  {
    d: 'M-6 -2.4C-8.8 -10.6 -5.6 -14.4 0.6 -14C7 -13.8 8.8 -9.4 6 -2.4C5.8 -5 5 -7 3.6 -8.2C1 -6.8 -2.6 -6.6 -4.4 -8C-5.2 -6.6 -5.8 -4.8 -6 -2.4Z',
    fill: ink(-6, -4, 6, -14),
  },
  { d: 'M-4 7.2C-2.4 10.8 2.4 10.8 4 7.2L5.4 7.8C4 13.4 -4 13.4 -5.4 7.8Z', fill: teal(5, 12, -5, 8) },
];
const woman: Shape[] = [
  white,
  {
    d: 'M0 -14.6C8.6 -14.6 10 -7 9.6 0C9.4 5 11 9 12.6 14L-12.6 14C-11 9 -9.4 5 -9.6 0C-10 -7 -8.6 -14.6 0 -14.6Z',
    fill: ink(-6, 12, 8, -12),
  },
  { d: shoulders, fill: teal(-14, 20, 12, 6) },
  { d: neck, fill: tan(0, 2, 0, 10) },
  { d: 'M-4 7.2C-2.4 10.8 2.4 10.8 4 7.2L6 8C4 14 -4 14 -6 8Z', fill: teal(6, 13, -6, 8) },
  { d: head, fill: tan(-3, -9, 5, 5) },
  {
    d: 'M-0.4 -11.6C-4 -9.6 -6.4 -5 -6.6 2C-6.8 7 -8 10.6 -10.6 14C-13 6 -12.4 -6 -8 -11C-5.4 -13.6 -2 -13.4 -0.4 -11.6Z',
    fill: ink(-10, 12, -4, -12),
  },
  {
    d: 'M-1 -11.8C3.4 -10.4 6.2 -5 6.6 2C6.8 7 8 10.6 10.6 14C13 6 12.4 -6 8 -11C5.4 -13.8 1 -14 -1 -11.8Z',
    fill: ink(10, 12, 4, -12),
  },
  { d: 'M-8.4 -7C-10 -2 -9.8 4 -10.2 9L-10.7 9C-10.6 4 -10.6 -3 -8.8 -7.2Z', fill: mist },
  { d: 'M8.4 -7C10 -2 9.8 4 10.2 9L10.7 9C10.6 4 10.6 -3 8.8 -7.2Z', fill: mist },
];
const colleague: Shape[] = [
  white,
  { d: shoulders, fill: teal(-14, 20, 12, 6) },
  { d: neck, fill: tan(0, 2, 0, 10) },
  { d: ellipse(-6.4, -2, 1.5, 2), fill: tan(-8, -3, -5, -1) },
  { d: ellipse(6.4, -2, 1.5, 2), fill: tan(5, -3, 8, -1) },
  { d: head, fill: tan(-3, -9, 5, 5) },
  {
    d: 'M-6 -2C-10 -8 -7 -13.4 0 -13.4C7.2 -13.4 10 -8 6 -2C5.8 -5.4 5 -8 2.8 -9C-0.6 -6.8 -4 -6.6 -5 -6.8C-5.6 -5.4 -5.9 -3.8 -6 -2Z',
    fill: ink(-7, -4, 7, -15),
  },
  { d: ellipse(0, -13.6, 3.2, 2.7), fill: ink(3, -16, -3, -11) },
  { d: 'M-4 7.2C-2.4 10.8 2.4 10.8 4 7.2L6 8C4 14 -4 14 -6 8Z', fill: teal(6, 13, -6, 8) },
];

/** He sits at his laptop and points at the first badge. */
const sweater = teal(18, 108, 66, 58);
const figure: Shape[] = [
  { d: 'M14 110.6C12.6 96 14.6 82.6 22.6 77.4C28 74 36 73 42 74C50 76 53 84 53.4 92L53 110.6Z', fill: sweater },
  { d: 'M29.4 60L38.4 62L39 75C36.4 79 31.6 79 28.6 75.4Z', fill: tan(32, 62, 34, 78) },
  {
    d: 'M25.6 54C25.6 47 30 43.4 35.4 43.8C41 44.2 43.6 48 43.4 53.4C43.4 55 45.4 56.8 45 57.6C44.8 58.4 43.4 58.4 43.2 59C42.8 62 42.6 65.8 39 66.6C33 68 25.8 62 25.6 54Z',
    fill: tan(30, 46, 42, 66),
  },
  { d: ellipse(33.2, 56.4, 1.9, 2.6), fill: tan(32, 54, 35, 59) },
  {
    d: 'M43 49.6C41.4 50.6 38 50.8 36.4 50.2C36.6 52.4 35.8 54 34.8 54.2C33.8 52.8 31.6 53.4 31.4 55.6C31.2 58 32.2 59.6 31.6 62.4C26 62.6 22.4 57.4 22.8 51C23.2 44 29 40 35.4 40.6C41 41 44.6 44.6 43 49.6Z',
    fill: ink(26, 62, 40, 41),
  },
  {
    d: 'M39.4 74C44.6 73.8 47.4 72.2 50.6 69L65.4 54L73 61L59.6 80C55 86.4 48 92 38 92Z',
    fill: sweater,
  },
  {
    d: `M65.8 54.8C65.6 51.6 69.2 48.6 72.6 49.2C76 49.8 77.4 53 76 56C75.2 57.8 73.8 59.4 72.4 60.9Z${bar(73, 52, 80.2, 44.2, 3)}${bar(69.6, 52.4, 71.8, 47.6, 2.8)}`,
    fill: tan(80, 44, 69, 58),
  },
  {
    d: 'M19 84C24 79.6 30 82 31.4 88L35.6 100.6L50 102.4L49.4 109.6L31.4 109.4C27.6 109.4 24.6 107.4 22.8 104Z',
    fill: teal(24, 82, 34, 106),
  },
  { d: 'M49.4 102.4C53 101.6 57 102.6 58.4 105L58.2 109.6L49 109.6Z', fill: tan(58, 104, 49, 108) },
  {
    d: 'M49.2 86.4C49 84.8 50 83.8 51.6 83.8L78.2 83.8C79.8 83.8 80.8 84.8 81 86.4L83.4 107.4L51.8 107.4Z',
    fill: ink(54, 107, 78, 84),
  },
  { d: box(40, 107.2, 45, 3.4, 1.7), fill: ink(42, 110, 84, 107) },
  { d: ellipse(66.6, 95.6, 2.4), fill: mist },
];

/** Somebody among the colleagues he can write to. */
export function EmptyChatsIllustration(props: DrawingProps) {
  const id = useId();
  return (
    <Drawing canvas={CANVAS} {...props}>
      <Defs>
        <ClipPath id={`${id}canvas`}>
          <Rect width={CANVAS} height={CANVAS} />
        </ClipPath>
      </Defs>
      <G clipPath={`url(#${id}canvas)`}>
        <Shapes shapes={[backdrop]} />
        <Badge cx={94.4} cy={29.4}>
          <Shapes shapes={man} />
        </Badge>
        <Badge cx={52.4} cy={20.4}>
          <Shapes shapes={woman} />
        </Badge>
        <Badge cx={96.4} cy={71.4}>
          <Shapes shapes={colleague} />
        </Badge>
        <Shapes shapes={figure} />
      </G>
    </Drawing>
  );
}

/** A portrait inside a ring. */
function Badge({ cx, cy, children }: { cx: number; cy: number; children: ReactNode }) {
  const id = useId();
  return (
    <>
      <Circle cx={cx} cy={cy} r={OUTER} fill={mist} />
      <Defs>
        <Mask id={id} maskUnits="userSpaceOnUse" x={cx - INNER} y={cy - INNER} width={2 * INNER} height={2 * INNER}>
          <Circle cx={cx} cy={cy} r={INNER} fill={paper} />
        </Mask>
      </Defs>
      <G mask={`url(#${id})`}>
        <G transform={`translate(${cx} ${cy})`}>{children}</G>
      </G>
    </>
  );
}
