/*
 * Describes a pin that hops while a hand turns on its face and flat rings spread from its foot.
 * The outline is turned into paths once, when the module loads, and is exported as a string for
 * drawing it as SVG too.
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
  outline,
  path,
  scale,
  stroke,
} from './lottie';

/**
 * With 100 frames, a frame number is also a percentage of the cycle.
 */
const LENGTH = 100;
/** Around the middle of its picture. */
export const PIN_OUTLINE = 'M0 50C-10 34 -32 12 -32 -14C-32 -32 -18 -46 0 -46C18 -46 32 -32 32 -14C32 12 10 34 0 50Z';
/**
 * The parser reads capital M, L and C with single spaces between numbers, so a new outline has to
 * be written that way.
 */
const pin = outline(PIN_OUTLINE);

const ripple = (index: number) => {
  // The rings run from 14 to 68 and from 36 to 90, the first one after the hop's peak at 12.
  const start = 14 + index * 22;
  // Scaling by 210 and 84 percent turns the circle of 40 into an ellipse of 84 by 33.6, which
  // looks like a ring lying on the ground.
  return layer(
    `ripple ${index}`,
    [
      group([circle(40), stroke('#4A99AC', frames(one, [start, 6, easeOut], [start + 54, 0]))], {
        scale: keys([start, [20, 8], easeOut], [start + 54, [210, 84]]),
      }),
    ],
    { position: fixed([100, 152, 0]), opacity: frames(one, [start, 0], [start + 4, 100]) },
  );
};

/** The mark as a pin that looks for its place, over and over. */
export const LocationAnimation = animation({
  name: 'Location',
  width: 200,
  height: 200,
  length: LENGTH,
  layers: [
    layer(
      'pin',
      [
        group(
          [
            path(false, [
              [0, 0],
              [7, -7],
            ]),
            stroke('#0B7285', fixed(5)),
          ],
          {
            position: fixed([0, -14]),
            rotation: frames(one, [10, 0], [LENGTH - 4, 360]),
          },
        ),
        group([circle(19), fill('#FFFFFF')], { position: fixed([0, -14]) }),
        group([...pin, fill('#0B7285'), stroke('#0B7285', fixed(4), 'round', 'round')]),
      ],
      {
        position: keys([0, [100, 100, 0]], [12, [100, 84, 0]], [24, [100, 100, 0]], [LENGTH, [100, 100, 0]]),
        scale: frames(scale, [22, 100], [27, 94], [34, 100]),
      },
    ),
    ripple(0),
    ripple(1),
  ],
});
