/*
 * Turns a small table of rows into two layers each, a dot that pops up and a line that is written
 * beside it. The rows are staggered but fade together, so the scene ends empty and can loop
 * without a jump.
 */
import {
  animation,
  circle,
  easeOut,
  fill,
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

const rows = [
  { y: 24, length: 54, color: '#0B7285' },
  { y: 50, length: 42, color: '#985C00' },
  { y: 76, length: 48, color: '#0B7285' },
];

/** The rows of a list are written one after the other. */
export const ListLoadingAnimation = animation({
  name: 'List',
  width: 100,
  height: 100,
  length: 100,
  layers: rows.flatMap(({ y, length, color }, index) => {
    // Rows start at 0, 12 and 24; the last line is done at 24 + 34 = 58, well before the fade at
    // 80.
    const start = index * 12;
    const fade = { opacity: frames(one, [80, 100, linear], [96, 0]) };
    return [
      layer(`person ${index}`, [circle(8), fill(color)], {
        ...fade,
        position: fixed([18, y, 0]),
        scale: frames(scale, [start, 0, easeOut], [start + 10, 118], [start + 16, 100]),
      }),
      layer(
        `text ${index}`,
        [
          group([
            path(false, [
              [length, 0],
              [0, 0],
            ]),
            stroke('#9CCBD5', fixed(8)),
          ]),
          trim(frames(one, [start + 6, 100], [start + 34, 0])),
        ],
        { ...fade, position: fixed([38, y, 0]) },
      ),
    ];
  }),
});
