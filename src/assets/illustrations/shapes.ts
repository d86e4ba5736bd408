/** Two colours along a line, from its start to its end. */
export interface Gradient {
  colors: readonly [string, string];
  line: readonly [x1: number, y1: number, x2: number, y2: number];
  /** Where the second colour is reached. */
  stop?: number;
}

/** One area of a picture. */
export interface Shape {
  d: string;
  fill: string | Gradient;
  opacity?: number;
  evenOdd?: boolean;
}

/** Gradients of the same two colours. */
export const family =
  (from: string, to: string) =>
  (...line: Gradient['line']): Gradient => ({ colors: [from, to], line });

const round = (value: number) => Math.round(value * 100) / 100;
const text = (parts: TemplateStringsArray, ...values: number[]) =>
  parts.reduce((path, part, index) => `${path}${round(values[index - 1] ?? 0)}${part}`);

export const ellipse = (cx: number, cy: number, rx: number, ry = rx): string =>
  text`M${cx - rx} ${cy}a${rx} ${ry} 0 1 1 ${2 * rx} 0a${rx} ${ry} 0 1 1 ${-2 * rx} 0z`;

export const box = (x: number, y: number, width: number, height: number, radius = 0): string => {
  const [w, h] = [width - 2 * radius, height - 2 * radius];
  const corner = (dx: number, dy: number) => text`a${radius} ${radius} 0 0 1 ${dx} ${dy}`;
  return [
    text`M${x + radius} ${y}h${w}`,
    corner(radius, radius),
    text`v${h}`,
    corner(-radius, radius),
    text`h${-w}`,
    corner(-radius, -radius),
    text`v${-h}`,
    corner(radius, -radius),
    'z',
  ].join('');
};

/** A straight stroke with round ends, as an area. */
export const bar = (x1: number, y1: number, x2: number, y2: number, width: number): string => {
  const [r, length] = [width / 2, Math.hypot(x2 - x1, y2 - y1)];
  const [dx, dy] = [((y1 - y2) / length) * r, ((x2 - x1) / length) * r];
  return text`M${x1 + dx} ${y1 + dy}A${r} ${r} 0 0 1 ${x1 - dx} ${y1 - dy}L${x2 - dx} ${y2 - dy}A${r} ${r} 0 0 1 ${x2 + dx} ${y2 + dy}z`;
};

/** A ring as an area; needs the even-odd rule. */
export const ring = (cx: number, cy: number, radius: number, width: number): string =>
  ellipse(cx, cy, radius + width / 2) + ellipse(cx, cy, radius - width / 2);

/** A leaf from its stem to its tip. */
export const leaf = (x1: number, y1: number, x2: number, y2: number, width: number): string => {
  const [dx, dy] = [(y1 - y2) / Math.hypot(x2 - x1, y2 - y1), (x2 - x1) / Math.hypot(x2 - x1, y2 - y1)];
  const [mx, my] = [x1 + (x2 - x1) * 0.45, y1 + (y2 - y1) * 0.45];
  return text`M${x1} ${y1}Q${mx + dx * width} ${my + dy * width} ${x2} ${y2}Q${mx - dx * width} ${my - dy * width} ${x1} ${y1}z`;
};

/** A dashed line. */
export const stitches = (x1: number, y1: number, x2: number, y2: number, count: number): string =>
  Array.from({ length: count }, (_, index) => {
    const at = (share: number) => (index + share) / (count - 0.5);
    const [from, to] = [at(0), at(0.5)];
    return bar(x1 + (x2 - x1) * from, y1 + (y2 - y1) * from, x1 + (x2 - x1) * to, y1 + (y2 - y1) * to, 1);
  }).join('');

/** A check mark, 10 wide, whose corner lies at the point. */
export const tick = (x: number, y: number, size = 1): string => {
  const [short, long, thick] = [3 * size, 7 * size, 1.4 * size];
  return text`M${x} ${y + thick}l${-short - thick} ${-short}l${thick} ${-thick}l${short} ${short - thick / 2}l${long} ${-long}l${thick} ${thick}z`;
};
