import {
  animation,
  both,
  circle,
  easeOut,
  fixed,
  frames,
  group,
  layer,
  linear,
  one,
  path,
  scale,
  stroke,
  trim,
} from './lottie';

const WHITE = '#FFFFFF';
const CENTER = fixed([50, 50, 0]);

/** The ring closes while its hand goes round, and both leave as a ripple. Shown on coloured ground. */
export const RefreshAnimation = animation({
  name: 'Refresh',
  width: 100,
  height: 100,
  length: 140,
  layers: [
    layer(
      'hand',
      [
        path(false, [
          [0, 0],
          [0, -13],
        ]),
        stroke(WHITE, fixed(6)),
      ],
      {
        position: CENTER,
        rotation: frames(one, [0, -45], [104, 765]),
        scale: frames(scale, [4, 0, easeOut], [18, 100], [104, 100], [118, 0]),
      },
    ),
    layer(
      'ring',
      [group([circle(25), stroke(WHITE, fixed(6))], { rotation: fixed(0) }), trim(frames(one, [0, 100], [60, 0]))],
      {
        position: CENTER,
        opacity: frames(one, [104, 100, linear], [112, 0]),
      },
    ),
    layer(
      'ripple',
      [
        group([circle(25), stroke(WHITE, frames(one, [104, 6], [138, 0]))], {
          scale: frames(both, [104, 100, easeOut], [138, 170]),
        }),
      ],
      { position: CENTER, opacity: frames(one, [103, 0, linear], [104, 100]) },
    ),
  ],
});
