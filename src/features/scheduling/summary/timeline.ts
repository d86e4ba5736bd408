import { deviceNumber } from '@/domain/utils/format';
import type { ScheduleBlock } from '@/store/selectors/schedules';

/** Of one hour. */
export const BLOCK_HEIGHT = 40;
export const HOURS_COLUMN_WIDTH = 50;
export const COLUMN_GAP = 10;
export const HOURS = Array.from({ length: 25 }, (_, hour) => hour);

const MAX_COLUMN_WIDTH = 180;

/** Two to four columns share the room beside the hours; the others are scrolled to. */
export function getColumnWidth(width: number, columns: number): number {
  return Math.min(MAX_COLUMN_WIDTH, (width - HOURS_COLUMN_WIDTH) / Math.min(4, Math.max(columns, 2)));
}

/** Narrower columns have their names in smaller letters. */
export const NAME_WIDTH = 70;

type Span = Pick<ScheduleBlock, 'start' | 'end'>;

/** Sets blocks that overlap or touch side by side in their column. */
export function placeBlocks<Block extends Span>(blocks: readonly Block[], width: number) {
  const placed = blocks.map((block) => ({ ...block, width, offset: 0 })).sort((a, b) => a.start - b.start);
  const groups: (typeof placed)[] = [];
  for (const block of placed) {
    const touches = (other: Span) => block.start <= other.end;
    const group = groups.findLast((members) => members.some(touches)) ?? [];
    const count = group.findLastIndex(touches) + 1;
    if (count > 0 && count === group.length) group.push(block);
    else groups.push([...group.slice(0, count), block]);
  }
  for (const group of groups) {
    for (const [index, block] of group.entries()) {
      block.width = width / group.length;
      block.offset = index * block.width;
    }
  }
  return placed;
}

/** The hour to scroll to, from the hours at which schedules start. `now` is the current hour, on today only. */
export function getInitialHour(timeline: readonly number[], now?: number): number | undefined {
  if (timeline.length === 0) return now;
  if (now === undefined) return Math.min(...timeline);
  const next = timeline.findIndex((hour) => hour > now);
  return timeline[Math.max(next - 1, 0)];
}

export const formatHour = (hour: number): string =>
  `${deviceNumber.format(hour % 12 || 12)} ${hour % 24 < 12 ? 'am' : 'pm'}`;
