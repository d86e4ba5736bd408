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

/** Of four curves, which animations can take over too. */
export const ellipse = (cx: number, cy: number, rx: number, ry = rx): string => {
  const [left, right, top, bottom] = [cx - rx, cx + rx, cy - ry, cy + ry];
  const [x, y] = [rx * 0.5523, ry * 0.5523];
  return [
    text`M${left} ${cy}C${left} ${cy - y} ${cx - x} ${top} ${cx} ${top}`,
    text`C${cx + x} ${top} ${right} ${cy - y} ${right} ${cy}`,
    text`C${right} ${cy + y} ${cx + x} ${bottom} ${cx} ${bottom}`,
    text`C${cx - x} ${bottom} ${left} ${cy + y} ${left} ${cy}Z`,
  ].join('');
};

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

/** A check mark, 11 wide, whose corner lies at the point. */
export const tick = (x: number, y: number, size = 1): string =>
  bar(x - 3 * size, y - 3 * size, x, y, 2 * size) + bar(x, y, x + 6 * size, y - 6 * size, 2 * size);
