/*
 * Computes two confetti animations when the module loads: a rain over a square window, and a throw
 * around a check on a disc. Size, place, timing and spin of a piece come from its index through a
 * repeatable scatter, so no state is kept and each load gives the same picture.
 */
import {
  animation,
  box,
  circle,
  easeInOut,
  easeOut,
  fill,
  fixed,
  frames,
  group,
  keys,
  layer,
  linear,
  one,
  path,
  scale,
  stroke,
  trim,
} from './lottie';

const COLORS = ['#0B7285', '#F6C768', '#F0604F', '#9CCBD5', '#E39A2D', '#4A99AC'];

/** The same confetti every time: numbers from 0 to 1 that look thrown. */
const scatter = (index: number, salt: number) => {
  const value = Math.sin(index * 127.1 + salt * 311.7) * 43758.5453;
  // Taking off the floor also brings negative values into the range: -0.3 becomes 0.7.
  return value - Math.floor(value);
};

const piece = (index: number) =>
  index % 4 === 0 ? circle(6 + 4 * scatter(index, 1)) : box(10 + 8 * scatter(index, 1), 20 + 10 * scatter(index, 2), 3);

/** Falls over the whole window once; to be fitted so that it covers it. */
export const ConfettiAnimation = animation({
  name: 'Confetti',
  width: 1000,
  height: 1000,
  length: 200,
  layers: [
    layer(
      'pieces',
      Array.from({ length: 90 }, (_, index) => {
        // Each trait has a salt of its own; with a shared one, pieces further right would also
        // start later, for instance.
        const x = 1000 * scatter(index, 3);
        const start = 70 * scatter(index, 4);
        // At the latest a piece starts just before 70 and falls for just under 130 frames, so all
        // are down by frame 200, the length of the scene.
        const end = start + 90 + 40 * scatter(index, 5);
        const drift = 160 * (scatter(index, 6) - 0.5);
        // -40 and 1040 lie outside the window by more than half of the largest piece, so none pops
        // in or out at an edge.
        return group([piece(index), fill(COLORS[index % COLORS.length] ?? '')], {
          position: keys([start, [x, -40], linear], [end, [x + drift, 1040]]),
          rotation: frames(one, [start, 360 * scatter(index, 7), linear], [end, 1080 * (scatter(index, 8) - 0.5)]),
        });
      }),
    ),
  ],
});

const CENTER = [120, 120, 0];

/** A check on a disc, with confetti thrown around it. */
export const CheckConfettiAnimation = animation({
  name: 'Check with confetti',
  width: 240,
  height: 240,
  length: 100,
  layers: [
    layer(
      'check',
      [
        group([
          path(false, [
            [26, -17],
            [-8, 17],
            [-24, 1],
          ]),
          stroke('#FFFFFF', fixed(12), 'round', 'round'),
        ]),
        trim(frames(one, [16, 100], [34, 0])),
      ],
      { position: fixed(CENTER) },
    ),
    layer('disc', [circle(62), fill('#0B7285')], {
      position: fixed(CENTER),
      scale: frames(scale, [0, 0, easeOut], [14, 112], [22, 96], [28, 100]),
    }),
    layer(
      'pieces',
      Array.from({ length: 22 }, (_, index) => {
        // Each piece has its own slot of 360 / 22, about 16.4 degrees, and strays over at most 0.6
        // of it, so directions look random but never coincide.
        const angle = ((index + 0.6 * scatter(index, 1)) / 22) * 2 * Math.PI;
        // At most 112 from the middle, which leaves room for half a piece before the edge at 120.
        const distance = 88 + 24 * scatter(index, 2);
        const target = [Math.cos(angle) * distance, Math.sin(angle) * distance];
        const shape = index % 3 === 0 ? circle(4) : box(6, 12, 2);
        // Pieces land at 56, begin to fade at 60 and are gone at 92, while the spin goes on to 80
        // so that they do not freeze on landing.
        return group([shape, fill(COLORS[index % COLORS.length] ?? '')], {
          position: keys([10, [0, 0], easeOut], [56, target]),
          rotation: frames(one, [10, 0, easeOut], [80, 540 * (scatter(index, 3) - 0.5)]),
          opacity: frames(one, [60, 100, easeInOut], [92, 0]),
        });
      }),
      { position: fixed(CENTER) },
    ),
  ],
});
