/*
 * Describes the welcome animation with the shared Lottie builders: a ground spreads, a ring and
 * its hand appear, and three people rise one after another. `person` turns a few figures into a
 * whole layer, so the team differs only in place, size, colours and start. The people stand first
 * in the list because they belong in front of the mark.
 */
import {
  animation,
  circle,
  easeOut,
  fill,
  fixed,
  frames,
  group,
  keys,
  layer,
  one,
  path,
  scale,
  stroke,
  trim,
} from './lottie';

/**
 * The second list holds the arriving handles, the third the leaving ones, each relative to its
 * point. The zeros at both lower corners keep the base straight.
 */
const shoulders = path(
  true,
  [
    [-44, 40],
    [0, -12],
    [44, 40],
  ],
  [
    [0, 0],
    [-24, 0],
    [0, -34],
  ],
  [
    [0, -34],
    [24, 0],
    [0, 0],
  ],
);
/**
 * The outer edge goes over the top at -55 and comes back through -44, which leaves the face free.
 */
const hair = path(
  true,
  [
    [-19, -32],
    [0, -55],
    [19, -32],
    [0, -44],
  ],
  [
    [0, 0],
    [-15, 0],
    [4, -10],
    [8, 0],
  ],
  [
    [-4, -10],
    [15, 0],
    [0, -8],
    [-8, 0],
  ],
);

/**
 * `size` is a scale in per cent. With `start` 44 the figure is fully visible at frame 52, 6 too
 * high at 66 and at rest at 76.
 */
interface Person {
  x: number;
  y: number;
  size: number;
  clothes: string;
  skin: string;
  hairColor: string;
  start: number;
}

/** Comes up from below, a little too far at first. */
const person = ({ x, y, size, clothes, skin, hairColor, start }: Person) =>
  layer(
    `person at ${x}`,
    [
      group([hair, fill(hairColor)]),
      group([circle(18), fill(skin)], { position: fixed([0, -34]) }),
      group([
        path(false, [
          [0, -20],
          [0, -8],
        ]),
        stroke(skin, fixed(13)),
      ]),
      group([shoulders, fill(clothes)]),
    ],
    {
      position: keys([start, [x, y + 70, 0], easeOut], [start + 22, [x, y - 6, 0]], [start + 32, [x, y, 0]]),
      scale: fixed(scale(size)),
      opacity: frames(one, [start, 0], [start + 8, 100]),
    },
  );

/**
 * Shared by the ring and the hand. The hand's line starts at [0, 0], so it turns about the middle
 * of the ring.
 */
const CENTER = fixed([250, 226, 0]);

/** The mark draws itself and a team gathers before it. What matters lies in the middle, 330 wide and 250 high. */
export const WelcomeAnimation = animation({
  name: 'Welcome',
  width: 500,
  height: 500,
  length: 130,
  layers: [
    person({ x: 250, y: 324, size: 116, clothes: '#10262E', skin: '#F5A79C', hairColor: '#2B4B56', start: 44 }),
    person({ x: 164, y: 330, size: 100, clothes: '#F0604F', skin: '#D09068', hairColor: '#10262E', start: 54 }),
    person({ x: 336, y: 330, size: 100, clothes: '#E9A53B', skin: '#8E5C43', hairColor: '#10262E', start: 64 }),
    layer(
      'hand',
      [
        path(false, [
          [0, 0],
          [29, -29],
        ]),
        stroke('#0B7285', fixed(20)),
      ],
      {
        position: CENTER,
        rotation: frames(one, [26, -225, easeOut], [64, 0]),
        scale: frames(scale, [26, 0, easeOut], [38, 100]),
      },
    ),
    layer('ring', [group([circle(74), stroke('#0B7285', fixed(24))]), trim(frames(one, [0, 100], [40, 0]))], {
      position: CENTER,
    }),
    layer('ground', [circle(118), fill('#E2F1F4')], {
      position: fixed([250, 250, 0]),
      scale: keys([0, [0, 0, 100], easeOut], [24, [136, 104, 100]]),
    }),
  ],
});
