/*
 * Builds the Lottie data of a check mark that draws itself, in two colour schemes. Small builders
 * make the parts: `fixed` and `frames` give values at rest or in motion, `path`, `stroke` and
 * `trim` give shapes, and `group` and `layer` place them. Lottie draws the first layer on top, so
 * the check mark leads and the bursts come last. The finished animations stand at the end, because
 * making them needs the constants above them.
 */
import type { AnimationObject } from 'lottie-react-native';

/** A ring draws itself, a disc swells beneath it with a burst around, and a check mark draws itself on the disc. */
function checkAnimation(colors: { check: string; disc: string; burst: string }): AnimationObject {
  // The ring and the disc share this colour, so the ring can vanish at frame 36 on top of the disc
  // without a visible change of colour.
  const disc = rgba(colors.disc);
  return {
    v: '5.6.10',
    fr: 50,
    ip: 0,
    op: 70,
    w: 200,
    h: 200,
    nm: 'Check 200x200',
    ddd: 0,
    assets: [],
    markers: [],
    layers: [
      layer(1, 'check', {
        position: [95.875, 100.577],
        scale: frames(scale, [114, 16.667], [130, 17.5], [136, 15.833], [142, 16.667]),
        shapes: [
          group([checkPath, stroke(rgba(colors.check), fixed(56), 'round')], { scale: fixed([99, 99]) }),
          trim(frames(one, [42, 100], [58, 0]), 1),
        ],
      }),
      layer(2, 'circle - stroke', {
        position: [102.953, 102.43],
        scale: fixed([16.667, 16.667, 100]),
        opacity: frames(one, [35, 100, linear], [36, 0]),
        shapes: [
          group([circlePath, stroke(disc, fixed(40), 'butt')], circlePlace),
          trim(frames(one, [0, 100], [23, 0]), 2),
        ],
      }),
      layer(3, 'circle - bg', {
        position: [102.931, 102.411],
        scale: frames(
          scale,
          [19, 0],
          [33, 19.167, { from: [0.5, 0], to: [0.667, 1] }],
          [40, 15.833, { from: [0.167, 0], to: [0.833, 1] }],
          [45, 16.667],
          [114, 16.667],
          [130, 18.333],
          [136, 15.833],
          [142, 17.5],
        ),
        shapes: [group([circlePath, { ty: 'fl', c: fixed(disc), o: fixed(100), r: 1, nm: 'Fill' }], circlePlace)],
      }),
      burst(4, 'burst', rgba(colors.burst), { fade: [26, 34], widen: 26, thin: 30, end: 68 }),
      burst(5, 'burst 2', rgba(colors.burst), { fade: [124, 132], widen: 118, thin: 122, end: 170 }),
    ],
  };
}

/**
 * The two handles of a Bézier easing: `from` leaves the frame, `to` arrives at the next one.
 */
type Curve = { from: [number, number]; to: [number, number] };
/**
 * The time counts in frames, 50 to the second. Without a curve the step uses easeInOut.
 */
type Frame = [time: number, value: number, curve?: Curve];

const easeInOut: Curve = { from: [0.5, 0], to: [0.5, 1] };
/**
 * Both handles lie on the diagonal, which keeps the speed even.
 */
const linear: Curve = { from: [0.167, 0.167], to: [0.833, 0.833] };

const one = (value: number) => [value];
/**
 * Width and height change alike and depth stays at 100 per cent.
 */
const scale = (value: number) => [value, value, 100];
/**
 * `a: 0` marks a value that does not move, so `k` holds the value itself and not a list of frames.
 */
const fixed = (value: number | number[]) => ({ a: 0, k: value });

/** Each frame's curve leads to the next one. */
const frames = (vector: (value: number) => number[], ...list: Frame[]) => ({
  a: 1,
  k: list.map(([time, value, { from, to } = easeInOut]) => ({
    t: time,
    s: vector(value),
    o: { x: vector(value).map(() => from[0]), y: vector(value).map(() => from[1]) },
    i: { x: vector(value).map(() => to[0]), y: vector(value).map(() => to[1]) },
  })),
});

/**
 * Needs the form '#RRGGBB' and gives shares of 1 with full opacity at the end: '#0B7285' becomes
 * about [0.043, 0.447, 0.522, 1]. A three-digit colour would end in NaN.
 */
const rgba = (hex: string) => [...[1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16) / 255), 1];

const RADIUS = 311.936;
/**
 * About 0.5523 of the radius, the length at which four Bézier curves come very close to a circle.
 */
const HANDLE = 172.277;
/**
 * Runs from the top over the left, the bottom and the right. The handles are the arriving ones: at
 * the top the curve comes in from the right and leaves to the left.
 */
const circlePath = path(
  true,
  [
    [0, -RADIUS],
    [-RADIUS, 0],
    [0, RADIUS],
    [RADIUS, 0],
  ],
  [
    [HANDLE, 0],
    [0, -HANDLE],
    [-HANDLE, 0],
    [0, HANDLE],
  ],
);
/**
 * Handles of zero make straight lines. The path starts at the tip of the long arm, so the trim,
 * which uncovers it from its end, draws the short arm first.
 */
const checkPath = path(
  false,
  [
    [214, -137],
    [-68, 130],
    [-164, 34],
  ],
  [
    [0, 0],
    [0, 0],
    [0, 0],
  ],
);
/**
 * The ring and the disc use the same place and so cover each other. A burst takes the position
 * only and moves the scale itself.
 */
const circlePlace = { position: [-17.721, -14.58], scale: fixed([130.536, 130.536]) };

/** Smooth corners: a handle leaves the way the other one comes. */
function path(closed: boolean, points: number[][], handles: number[][]) {
  // Points and handles belong together by index, so both lists need the same length.
  const leaving = handles.map((handle) => handle.map((value) => -value));
  return { ty: 'sh', nm: 'Path', ks: { a: 0, k: { i: handles, o: leaving, v: points, c: closed } } };
}

/**
 * The width comes as a finished value, fixed or moving, because a burst thins its line.
 */
const stroke = (color: number[], width: object, cap: 'butt' | 'round') => ({
  ty: 'st',
  nm: 'Stroke',
  c: fixed(color),
  o: fixed(100),
  w: width,
  lc: cap === 'round' ? 2 : 1,
  lj: 1,
  ml: 4,
});

/**
 * Shows what lies between `start` and the end of the path. As `start` falls from 100 to 0, the
 * path appears from its last point backwards.
 */
const trim = (start: object, mode: 1 | 2) => ({ ty: 'tm', nm: 'Trim', s: start, e: fixed(100), o: fixed(0), m: mode });

/**
 * The position is plain numbers that the builders wrap; scale and opacity arrive wrapped, since
 * they may move.
 */
interface Place {
  position?: number[];
  scale: object;
  opacity?: object;
}

/**
 * The transform goes in as the last item, after the shapes it moves.
 */
const group = (items: object[], { position = [0, 0], scale, opacity = fixed(100) }: Place) => ({
  ty: 'gr',
  nm: 'Group',
  it: [
    ...items,
    { ty: 'tr', p: fixed(position), a: fixed([0, 0]), s: scale, r: fixed(0), o: opacity, sk: fixed(0), sa: fixed(0) },
  ],
});

/**
 * Adds a depth of 0 to the position. A layer lasts until frame 1800, far beyond the animation's
 * 70, so none ends early.
 */
const layer = (index: number, name: string, { position, scale, opacity, shapes }: Place & { shapes: object[] }) => ({
  ddd: 0,
  ind: index,
  ty: 4,
  nm: name,
  sr: 1,
  ks: {
    o: opacity ?? fixed(100),
    r: fixed(0),
    p: fixed([...(position ?? [0, 0]), 0]),
    a: fixed([0, 0, 0]),
    s: scale,
  },
  ao: 0,
  shapes,
  ip: 0,
  op: 1800,
  st: 0,
  bm: 0,
});

/**
 * Frame numbers: `fade` spans the fading in, `widen` and `thin` start the two movements, and both
 * finish at `end`.
 */
interface BurstTimes {
  fade: [number, number];
  widen: number;
  thin: number;
  end: number;
}

/**
 * The ring grows by about half, from 167.536 to 251.536 per cent, while its line thins from 40 to
 * 0, so it needs no fading out.
 */
function burst(index: number, name: string, color: number[], { fade, widen, thin, end }: BurstTimes) {
  // A group's scale has no depth, unlike that of a layer.
  const flat = (value: number) => [value, value];
  return layer(index, name, {
    position: [102.127, 101.75],
    scale: fixed([12, 12, 100]),
    shapes: [
      group([circlePath, stroke(color, frames(one, [thin, 40], [end, 0]), 'round')], {
        position: circlePlace.position,
        scale: frames(flat, [widen, 167.536], [end, 251.536]),
        opacity: frames(one, [fade[0], 0, linear], [fade[1], 100]),
      }),
    ],
  });
}

/**
 * The two schemes swap the colours of the check mark and the disc, for coloured and for light
 * ground.
 */
export const CheckAnimationWhite = checkAnimation({ check: '#0B7285', disc: '#FFFFFF', burst: '#FFFFFF' });
export const CheckAnimationBlue = checkAnimation({ check: '#FFFFFF', disc: '#0B7285', burst: '#4A99AC' });
