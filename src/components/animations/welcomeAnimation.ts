import { body, bun, shortHair } from '../icons/illustrations/people';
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
  outline,
  path,
  scale,
  stroke,
  trim,
} from './lottie';

const HAIR = '#10262E';

interface Person {
  x: number;
  y: number;
  clothes: string;
  skin: string;
  hair: string;
  start: number;
}

/** Comes up from below, a little too far at first. */
const person = ({ x, y, clothes, skin, hair, start }: Person) =>
  layer(
    `person at ${x}`,
    [
      group(
        [
          group([...outline(hair), fill(HAIR)]),
          group([...outline(body.head), ...outline(body.neck), fill(skin)]),
          group([...outline(body.shoulders), fill(clothes)]),
        ],
        { position: fixed([-32, -63]) },
      ),
    ],
    {
      position: keys([start, [x, y + 70, 0], easeOut], [start + 22, [x, y - 6, 0]], [start + 32, [x, y, 0]]),
      scale: fixed(scale(228)),
      opacity: frames(one, [start, 0], [start + 8, 100]),
    },
  );

const CENTER = fixed([250, 226, 0]);

/** The mark draws itself and a team gathers before it. What matters lies in the middle, 330 wide and 250 high. */
export const WelcomeAnimation = animation({
  name: 'Welcome',
  width: 500,
  height: 500,
  length: 130,
  layers: [
    person({ x: 250, y: 371, clothes: '#10262E', skin: '#F5A79C', hair: shortHair, start: 44 }),
    person({ x: 164, y: 364, clothes: '#F0604F', skin: '#D09068', hair: shortHair, start: 54 }),
    person({ x: 340, y: 364, clothes: '#E9A53B', skin: '#8E5C43', hair: bun, start: 64 }),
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
