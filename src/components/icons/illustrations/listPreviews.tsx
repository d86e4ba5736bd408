/*
 * Draws sample lists out of plain bars, pills, faces and clocks, with no text in them. Small
 * helpers return shapes for one element each, the exported previews repeat them per row of a
 * sample table, and preview() wraps the result in a component. The shapes are computed once, as
 * the module loads, so theme colours are read then. Coordinates are written for left to right, and
 * one transform around the whole picture mirrors them for the other direction.
 */
import { G } from '@/components/icons/svg';
import { isRTL } from '@/components/theme/direction';
import type { DrawingProps } from '@/components/icons/types';
import { avatarColors, colors } from '@/components/theme';
import { Drawing, Shapes } from './Drawing';
import { bar, box, ellipse, ring, type Shape } from './shapes';

// What lists of the app look like, before there is anything in them.

const WIDTH = 418;
/**
 * The gap between the canvas and the cards at either side, so a card is 418 - 2 * 10 = 398 wide.
 * Positions inside a card are written as EDGE plus an inset.
 */
const EDGE = 10;

/**
 * The height comes from the width, so 0.543 gives a canvas of 418 by about 227. Rows do not affect
 * it: whoever adds one has to raise the ratio too. In right-to-left layouts a point at x lands at
 * 418 - x, so a card's left edge at 10 becomes its right edge at 408. The translation is needed
 * because the negative scale alone would move the picture off the canvas.
 */
const preview = (heightRatio: number, shapes: Shape[]) => (props: DrawingProps) => (
  <Drawing canvas={[WIDTH, WIDTH * heightRatio]} {...props}>
    <G transform={isRTL ? `translate(${WIDTH} 0) scale(-1 1)` : undefined}>
      <Shapes shapes={shapes} />
    </G>
  </Drawing>
);

/**
 * The border is a grey box with a white one over it, inset by 1. The inner radius is smaller by
 * the same 1, which keeps the border even around the corners.
 */
const card = (y: number, height: number, x = EDGE, width = WIDTH - 2 * EDGE): Shape[] => [
  { d: box(x, y, width, height, 14), fill: colors.borderLight },
  { d: box(x + 1, y + 1, width - 2, height - 2, 13), fill: colors.white },
];
/**
 * Here y is the middle of the line, not its top, so lines of different thickness align on the same
 * y. The width must be at least the thickness, since the round ends take up half of it each.
 */
const line = (x: number, y: number, width: number, color: string = colors.lightGreyBorder, thickness = 8): Shape => ({
  d: box(x, y - thickness / 2, width, thickness, thickness / 2),
  fill: color,
});
const pill = (x: number, y: number, width: number, color: string): Shape[] => [
  { d: box(x, y - 12, width, 24, 12), fill: color, opacity: 0.14 },
  line(x + 12, y, width - 24, color, 6),
];
/**
 * The third argument is an index into avatarColors, not a colour. At a radius of 15 the head has a
 * radius of 4.5 and sits 3 above the centre, and the shoulders begin 3 below it.
 */
const person = (x: number, y: number, color: number, radius = 15): Shape[] => [
  { d: ellipse(x, y, radius), fill: avatarColors[color] ?? '' },
  {
    d:
      ellipse(x, y - radius * 0.2, radius * 0.3) +
      box(x - radius * 0.46, y + radius * 0.2, radius * 0.92, radius * 0.34, radius * 0.17),
    fill: colors.white,
  },
];
/**
 * The hand's x offset is negated in right-to-left layouts, and the mirroring in preview() turns it
 * back, so the hand points to the upper right either way.
 */
const clock = (x: number, y: number, color: string, radius = 8): Shape[] => [
  { d: ring(x, y, radius, 2.4), fill: color, evenOdd: true },
  // Lists mirror, clocks do not.
  { d: bar(x, y, x + radius * (isRTL ? -0.45 : 0.45), y - radius * 0.45, 2.2), fill: color },
];

const taskNames = [128, 92, 150];
export const WorkDayTasksListPreview = preview(
  0.543,
  taskNames.flatMap((width, index): Shape[] => {
    // Cards are 62 high at a step of 72, which leaves gaps of 10. The last one ends at 152 + 62 =
    // 214 on a canvas of about 227.
    const y = 8 + index * 72;
    const color = avatarColors[[9, 10, 3][index] ?? 0] ?? '';
    return [
      ...card(y, 62),
      { d: box(EDGE + 16, y + 15, 5, 32, 2.5), fill: color },
      line(EDGE + 36, y + 25, width, colors.darkGrey),
      line(EDGE + 36, y + 41, width * 0.6, colors.lightGreyBorder, 6),
      ...clock(WIDTH - 108, y + 31, color),
      line(WIDTH - 92, y + 31, 56, color),
    ];
  }),
);

const requests = [
  { name: 104, days: 130, person: 2, state: colors.timeOffColor },
  { name: 84, days: 96, person: 3, state: colors.green },
  { name: 118, days: 112, person: 10, state: colors.red },
];
/**
 * The field `person` is renamed to `color` while unpacking, because the callback still needs the
 * helper person() under that name.
 */
export const TimeOffRequestsPreview = preview(
  0.5140788415124699,
  requests.flatMap(({ name, days, person: color, state }, index): Shape[] => {
    const y = 5 + index * 70;
    return [
      ...card(y, 62),
      ...person(EDGE + 33, y + 31, color),
      line(EDGE + 60, y + 24, name, colors.darkGrey),
      line(EDGE + 60, y + 40, days, colors.lightGreyBorder, 6),
      ...pill(WIDTH - EDGE - 102, y + 31, 86, state),
    ];
  }),
);

/**
 * A share is the filled part of the bar, from 0 to 1: 0.75 fills 268.5 of the 358.
 */
const policies = [
  { name: 120, share: 0.75, color: colors.highlight },
  { name: 88, share: 0.45, color: colors.timeOffColor },
  { name: 142, share: 0.9, color: avatarColors[4] },
];
export const TimeOffPoliciesPreview = preview(
  1,
  policies.flatMap(({ name, share, color }, index): Shape[] => {
    const y = 8 + index * 136;
    return [
      ...card(y, 126),
      { d: ellipse(EDGE + 38, y + 38, 20), fill: color, opacity: 0.14 },
      ...clock(EDGE + 38, y + 38, color, 9),
      line(EDGE + 72, y + 31, name, colors.darkGrey, 10),
      line(EDGE + 72, y + 49, name * 1.2, colors.lightGreyBorder, 6),
      line(EDGE + 20, y + 80, 358, colors.lightGrey),
      line(EDGE + 20, y + 80, 358 * share, color),
      line(EDGE + 20, y + 102, 70, colors.lightGreyBorder, 6),
      line(EDGE + 318, y + 102, 60, colors.lightGreyBorder, 6),
    ];
  }),
);

const balances = [
  { name: 96, person: 3, days: [0.8, 0.5] },
  { name: 74, person: 2, days: [0.35, 0.9] },
  { name: 110, person: 4, days: [0.6, 0.25] },
  { name: 88, person: 10, days: [1, 0.7] },
];
export const TimeOffBalancePreview = preview(0.7288817377312953, [
  ...card(6, 292),
  line(EDGE + 20, 32, 70, colors.textMeta, 7),
  line(EDGE + 196, 32, 54, colors.textMeta, 7),
  line(EDGE + 300, 32, 46, colors.textMeta, 7),
  ...balances.flatMap(({ name, person: color, days }, index): Shape[] => {
    // The middle of a row of 60. The divider 30 above it is the row's upper edge, so the first one
    // is at 52, just below the headings.
    const y = 82 + index * 60;
    return [
      { d: box(EDGE + 16, y - 30, WIDTH - 2 * EDGE - 32, 1), fill: colors.borderLight },
      ...person(EDGE + 32, y, color, 14),
      line(EDGE + 56, y, name, colors.darkGrey),
      ...days.flatMap((share, at) => [
        line(EDGE + 196 + 104 * at, y, 78, colors.lightGrey),
        line(EDGE + 196 + 104 * at, y, 78 * share, at === 0 ? colors.highlight : colors.timeOffColor),
      ]),
    ];
  }),
]);

const days = [0, 1, 2, 3, 4, 5, 6];
const DAY = 44;
/**
 * `from` counts from 0, and `from` plus `length` must not exceed the seven columns; the last entry
 * reaches exactly 3 + 4 = 7.
 */
const absences = [
  { person: 3, from: 1, length: 3 },
  { person: 2, from: 4, length: 2 },
  { person: 8, from: 0, length: 2 },
  { person: 10, from: 3, length: 4 },
];
/**
 * The dark circle at 2.5 days and the white label for day 2 mark the same column, so they have to
 * change together.
 */
export const TimeOffTimelinePreview = preview(0.7344827586206897, [
  ...card(6, 294),
  { d: days.map((day) => box(EDGE + 72 + day * DAY, 52, 1, 236)).join(''), fill: colors.borderLight },
  { d: ellipse(EDGE + 72 + 2.5 * DAY, 32, 13), fill: colors.darkGrey },
  ...days.map((day) => line(EDGE + 72 + (day + 0.5) * DAY - 6, 32, 12, day === 2 ? colors.white : colors.textMeta, 6)),
  ...absences.flatMap(({ person: color, from, length }, index): Shape[] => {
    // A bar begins 2 after its column's line and ends 2 before the next free one: three days from
    // day 1 run from 128 to 256, between lines at 126 and 258.
    const [x, y, width] = [EDGE + 74 + from * DAY, 84 + index * 57, length * DAY - 4];
    const fill = avatarColors[color] ?? '';
    return [
      ...person(EDGE + 36, y, color, 14),
      { d: box(x, y - 16, width, 32, 6), fill, opacity: 0.14 },
      { d: box(x, y - 16, 5, 32, 2.5), fill },
      line(x + 16, y, Math.min(60, width - 30), fill, 6),
    ];
  }),
]);
