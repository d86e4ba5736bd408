import { bar, ellipse, family, type Gradient, type Shape, tick } from './shapes';

/** The colours of the app, each as a pair that light falls on. */
export const pale = family('#D3EAEF', '#EEF7F9');
export const teal = family('#0B7285', '#2C93A6');
export const ink = family('#0C1D24', '#2B4B56');
export const coral = family('#F0604F', '#FF928E');
export const amber = family('#E39A2D', '#F6C768');
export const skin = family('#FEBBBA', '#FF928E');
export const tan = family('#E0A077', '#C07F58');
export const brown = family('#A06B4E', '#7C4E38');
export const mist = '#9CCBD5';
export const haze = '#CDE5EA';
export const paper = '#fff';

/** The soft ground of a picture, for a canvas of 200. */
export const ground: Shape = {
  d: 'M104 12C136 10 164 24 180 50C196 78 194 116 178 144C160 174 126 190 92 187C58 184 26 166 13 134C1 104 10 70 30 46C48 25 74 14 104 12Z',
  fill: pale(176, 176, 40, 24),
};

type Mark = 'tick' | 'cross';

const marks: Record<Mark, (x: number, y: number) => string> = {
  tick: (x, y) => tick(x - 3.6, y + 5, 2),
  cross: (x, y) => bar(x - 6, y - 6, x + 6, y + 6, 4.4) + bar(x + 6, y - 6, x - 6, y + 6, 4.4),
};

/** A round badge that says how something ended. */
export const badge = (x: number, y: number, mark: Mark, color: (...line: Gradient['line']) => Gradient): Shape[] => [
  { d: ellipse(x, y, 24), fill: paper },
  { d: ellipse(x, y, 19.5), fill: color(x - 14, y + 14, x + 14, y - 14) },
  { d: marks[mark](x, y), fill: paper },
];
