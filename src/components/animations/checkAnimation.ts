/*
 * Builds one check animation from shared shapes and a set of colours, and exports it in two
 * colourings. The shapes are drawn far larger than the 200 by 200 picture; groups and layers scale
 * them down, so a change to a shape's size or offset has to be matched in both places.
 */
import type { AnimationObject } from 'lottie-react-native';
import { animation, both, fill, fixed, frames, group, layer, linear, one, path, scale, stroke, trim } from './lottie';

interface CheckColors {
  check: string;
  disc: string;
  burst: string;
}

/** A ring draws itself, a disc swells beneath it with a burst around, and a check mark draws itself on the disc. */
function checkAnimation({ check, disc, burst }: CheckColors): AnimationObject {
  // Layers go from top to bottom, and their frames overlap on purpose. The ring closes by frame 23
  // and vanishes at 35 to 36, when the disc already covers it. The disc overshoots to 19.167 at
  // 33, dips to 15.833 at 40 and rests at 16.667 from 45; the check is drawn from 42 to 58.
  return animation({
    name: 'Check 200x200',
    width: 200,
    height: 200,
    length: 70,
    layers: [
      layer(
        'check',
        [
          group([checkPath, stroke(check, fixed(56))], { scale: fixed([99, 99]) }),
          trim(frames(one, [42, 100], [58, 0])),
        ],
        {
          position: fixed([95.875, 100.577, 0]),
          scale: frames(scale, [114, 16.667], [130, 17.5], [136, 15.833], [142, 16.667]),
        },
      ),
      layer(
        'circle - stroke',
        [
          group([circlePath, stroke(disc, fixed(40), 'butt')], circlePlace),
          trim(frames(one, [0, 100], [23, 0]), 'individually'),
        ],
        {
          position: fixed([102.953, 102.43, 0]),
          scale: fixed(scale(16.667)),
          opacity: frames(one, [35, 100, linear], [36, 0]),
        },
      ),
      layer('circle - bg', [group([circlePath, fill(disc)], circlePlace)], {
        position: fixed([102.931, 102.411, 0]),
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
      }),
      burstLayer('burst', burst, { fade: [26, 34], widen: 26, thin: 30, end: 68 }),
      burstLayer('burst 2', burst, { fade: [124, 132], widen: 118, thin: 122, end: 170 }),
    ],
  });
}

const RADIUS = 311.936;
/**
 * About 0.5523 of the radius, the handle length with which four cubic curves come very close to a
 * circle.
 */
const HANDLE = 172.277;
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
 * Runs from the tip of the long arm to that of the short one. The trim moves its start from 100
 * back to 0, so the mark appears from the short arm on.
 */
const checkPath = path(false, [
  [214, -137],
  [-68, 130],
  [-164, 34],
]);
/**
 * The layers' odd positions cancel this offset: -17.721 * 0.16667 is about -2.95, and 102.953 -
 * 2.95 puts the ring's middle at 100.
 */
const circlePlace = { position: fixed([-17.721, -14.58]), scale: fixed([130.536, 130.536]) };

interface BurstTimes {
  fade: [number, number];
  widen: number;
  thin: number;
  end: number;
}

/**
 * At 12% the ring widens from a radius of about 63 to 94, within the picture's 100. The resting
 * disc has a radius of about 68, so the burst comes out from behind its edge while its line thins
 * to nothing.
 */
const burstLayer = (name: string, color: string, { fade, widen, thin, end }: BurstTimes) =>
  layer(
    name,
    [
      group([circlePath, stroke(color, frames(one, [thin, 40], [end, 0]))], {
        position: circlePlace.position,
        scale: frames(both, [widen, 167.536], [end, 251.536]),
        opacity: frames(one, [fade[0], 0, linear], [fade[1], 100]),
      }),
    ],
    { position: fixed([102.127, 101.75, 0]), scale: fixed(scale(12)) },
  );

/**
 * The check takes the colour that the disc has in the other one, to stand out on it.
 */
export const CheckAnimationWhite = checkAnimation({ check: '#0B7285', disc: '#FFFFFF', burst: '#FFFFFF' });
export const CheckAnimationBlue = checkAnimation({ check: '#FFFFFF', disc: '#0B7285', burst: '#4A99AC' });
