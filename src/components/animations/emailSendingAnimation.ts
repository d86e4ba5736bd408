import {
  animation,
  box,
  circle,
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

/** The share of it that is played over and over while a message is sent, and the picture that stays when it is there. */
export const SENDING_END = 0.67;
export const DELIVERED_END = 0.95;

const LENGTH = 201;
const sent = SENDING_END * (LENGTH - 1);
const [TEAL, LIGHT_TEAL, HAZE, WHITE] = ['#0B7285', '#3BA0B2', '#CDE5EA', '#FFFFFF'];
const CENTER = fixed([120, 120, 0]);
const BADGE = fixed([160, 157, 0]);

/** A letter waits inside a ring that goes round; then the ring closes and a check says that the letter is there. */
export const EmailSendingAnimation = animation({
  name: 'Email',
  width: 240,
  height: 240,
  length: LENGTH,
  layers: [
    layer(
      'check',
      [
        path(false, [
          [13, -9],
          [-4, 8],
          [-12, 0],
        ]),
        stroke(WHITE, fixed(6.5), 'round', 'round'),
        trim(frames(one, [sent + 30, 100], [sent + 48, 0])),
      ],
      { position: BADGE },
    ),
    layer('badge', [circle(26), fill(TEAL), circle(32), fill(WHITE)], {
      position: BADGE,
      scale: frames(scale, [sent + 14, 0, easeOut], [sent + 26, 116], [sent + 34, 100]),
    }),
    layer(
      'letter',
      [
        group([
          path(true, [
            [-52, -32],
            [52, -32],
            [0, 10],
          ]),
          fill(LIGHT_TEAL),
          stroke(LIGHT_TEAL, fixed(7), 'round', 'round'),
        ]),
        group([box(112, 78, 10), fill(TEAL)]),
      ],
      {
        position: keys(
          [0, [120, 124, 0]],
          [sent / 2, [120, 112, 0]],
          [sent, [120, 124, 0]],
          [sent + 20, [120, 120, 0]],
        ),
      },
    ),
    layer('ring', [circle(100), stroke(TEAL, fixed(9)), trim(frames(one, [sent, 76], [sent + 28, 0]))], {
      position: CENTER,
      rotation: frames(one, [0, 0, linear], [sent, 720]),
    }),
    layer('track', [circle(100), stroke(HAZE, fixed(9))], { position: CENTER }),
  ],
});
