import type { AnimationObject } from 'lottie-react-native';

/** A curve between two frames, by the handles of its ends. */
export interface Curve {
  from: [number, number];
  to: [number, number];
}

export const easeInOut: Curve = { from: [0.5, 0], to: [0.5, 1] };
export const easeOut: Curve = { from: [0.2, 0.8], to: [0.4, 1] };
export const linear: Curve = { from: [0.167, 0.167], to: [0.833, 0.833] };

interface Scene {
  name: string;
  width: number;
  height: number;
  /** Frames, 50 of them a second. */
  length: number;
  /** The first one lies on top. */
  layers: object[];
}

export const animation = ({ name, width, height, length, layers }: Scene): AnimationObject => ({
  v: '5.6.10',
  fr: 50,
  ip: 0,
  op: length,
  w: width,
  h: height,
  nm: name,
  ddd: 0,
  assets: [],
  markers: [],
  layers: layers.map((layer, index) => ({ ...layer, ind: index + 1 })),
});

type Key<Value> = [time: number, value: Value, curve?: Curve];

export const fixed = (value: number | number[]) => ({ a: 0, k: value });

/** Each key's curve leads to the next one. */
export const keys = (...list: Key<number[]>[]) => ({
  a: 1,
  k: list.map(([time, value, { from, to } = easeInOut]) => ({
    t: time,
    s: value,
    o: { x: value.map(() => from[0]), y: value.map(() => from[1]) },
    i: { x: value.map(() => to[0]), y: value.map(() => to[1]) },
  })),
});

/** The keys of a single number, or of a vector that follows from it. */
export const frames = (vector: (value: number) => number[], ...list: Key<number>[]) =>
  keys(...list.map(([time, value, curve]): Key<number[]> => [time, vector(value), curve]));
export const one = (value: number) => [value];
export const both = (value: number) => [value, value];
/** A layer's scale has a third direction. */
export const scale = (value: number) => [value, value, 100];

export const rgba = (hex: string) => [...[1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16) / 255), 1];

/** Corners are smooth unless told how they are left: a handle leaves the way the other one comes. */
export function path(
  closed: boolean,
  points: number[][],
  coming = points.map(() => [0, 0]),
  leaving = coming.map((handle) => handle.map((value) => -value)),
) {
  return { ty: 'sh', nm: 'Path', ks: { a: 0, k: { i: coming, o: leaving, v: points, c: closed } } };
}
const way = (from: number[] = [], to: number[] = []) => to.map((value, at) => value - (from[at] ?? 0));

/** The areas of a drawing, whose path is made of absolute lines and curves. */
export const outline = (d: string) =>
  d
    .split('Z')
    .filter(Boolean)
    .map((area) => {
      const [points, coming, leaving]: [number[][], number[][], number[][]] = [[], [], []];
      for (const [, values = ''] of area.matchAll(/[MLC]([^MLC]+)/g)) {
        const numbers = values.trim().split(' ').map(Number);
        const [last, point] = [points.at(-1), numbers.slice(-2)];
        const isCurve = numbers.length === 6;
        if (last) leaving.push(isCurve ? way(last, numbers.slice(0, 2)) : [0, 0]);
        coming.push(isCurve ? way(point, numbers.slice(2, 4)) : [0, 0]);
        points.push(point);
      }
      return path(true, points, coming, [...leaving, [0, 0]]);
    });

export const circle = (radius: number, x = 0, y = 0) => ({
  ty: 'el',
  nm: 'Circle',
  d: 1,
  s: fixed(both(2 * radius)),
  p: fixed([x, y]),
});
export const box = (width: number, height: number, radius = 0, x = 0, y = 0) => ({
  ty: 'rc',
  nm: 'Box',
  d: 1,
  s: fixed([width, height]),
  p: fixed([x, y]),
  r: fixed(radius),
});

export const fill = (hex: string) => ({ ty: 'fl', nm: 'Fill', c: fixed(rgba(hex)), o: fixed(100), r: 1 });
export const stroke = (
  hex: string,
  width: object,
  cap: 'butt' | 'round' = 'round',
  join: 'miter' | 'round' = 'miter',
) => ({
  ty: 'st',
  nm: 'Stroke',
  c: fixed(rgba(hex)),
  o: fixed(100),
  w: width,
  lc: cap === 'round' ? 2 : 1,
  lj: join === 'round' ? 2 : 1,
  ml: 4,
});
/** Cuts the lines before it off, from their start. */
export const trim = (start: object, mode: 'simultaneously' | 'individually' = 'simultaneously') => ({
  ty: 'tm',
  nm: 'Trim',
  s: start,
  e: fixed(100),
  o: fixed(0),
  m: mode === 'simultaneously' ? 1 : 2,
});

interface Place {
  position?: object;
  scale?: object;
  /** Degrees, clockwise. */
  rotation?: object;
  opacity?: object;
}

const still = fixed([0, 0]);

export const group = (items: object[], place: Place = {}) => ({
  ty: 'gr',
  nm: 'Group',
  it: [
    ...items,
    {
      ty: 'tr',
      p: place.position ?? still,
      a: still,
      s: place.scale ?? fixed([100, 100]),
      r: place.rotation ?? fixed(0),
      o: place.opacity ?? fixed(100),
      sk: fixed(0),
      sa: fixed(0),
    },
  ],
});

/** Its shapes are drawn first to last from the top down. */
export const layer = (name: string, shapes: object[], place: Place = {}) => ({
  ddd: 0,
  ty: 4,
  nm: name,
  sr: 1,
  ks: {
    o: place.opacity ?? fixed(100),
    r: place.rotation ?? fixed(0),
    p: place.position ?? fixed([0, 0, 0]),
    a: fixed([0, 0, 0]),
    s: place.scale ?? fixed(scale(100)),
  },
  ao: 0,
  shapes,
  ip: 0,
  op: 1800,
  st: 0,
  bm: 0,
});
