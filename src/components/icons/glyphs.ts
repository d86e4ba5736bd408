import { LETTERS } from '@/domain/platform/wordmark';
import { fills, outlines } from './paths';
import type { Glyph } from './types';

const circle = 'M3 12a9 9 0 1 0 18 0a9 9 0 0 0-18 0';
const android =
  'M7.3 5.2a.9.9 0 0 1 1.5-.9l1.5 2.5a9.6 9.6 0 0 1 3.4 0l1.5-2.5a.9.9 0 0 1 1.5.9l-1.4 2.3A9.5 9.5 0 0 1 21.5 16c0 .6-.4 1-1 1h-17c-.6 0-1-.4-1-1a9.5 9.5 0 0 1 6.2-8.5zM8 11.8a1.2 1.2 0 1 0 0 2.4a1.2 1.2 0 0 0 0-2.4zm8 0a1.2 1.2 0 1 0 0 2.4a1.2 1.2 0 0 0 0-2.4z';

export const LETTERS_BOX = { x: 115, y: 4, width: 325, height: 74 };

/** Drawings of our own: the mark, what the icon package lacks, and what must fit another icon. */
const own = {
  'android-logo-filled': { area: android },
  'announcement-filled': {
    area: 'M17.3 3.3c.7-.5 1.7 0 1.7.9v4.9a3 3 0 0 1 0 5.8v4.9c0 .9-1 1.4-1.7.9L12.6 17H11v2.5a2 2 0 0 1-4 0V17H6a4 4 0 0 1-4-4v-2a4 4 0 0 1 4-4h6.6z',
  },
  'check-line': { line: 'M4.5 12l5 5l10-10', lineWidth: 2.5 },
  dot: { area: 'M8 12a4 4 0 1 0 8 0a4 4 0 0 0-8 0' },
  'handshake-filled': {
    area: 'M12 20.7l-8.2-8.1a5.7 5.7 0 0 1 8.2-7.9a5.7 5.7 0 0 1 8.2 7.9z',
    over: 'M12 6.3L8.7 9.6a1 1 0 0 0 0 1.4l.5.5c.7.7 1.8.7 2.5 0l1-1a3.2 3.2 0 0 1 4.5 0l2 2M12.7 15.6l1.8 1.8M15.3 13l2 2',
    lineWidth: 1.4,
  },
  'ios-back': { line: 'M15.5 4.5L8 12l7.5 7.5', lineWidth: 2.25 },
  logo: { line: 'M2.5 12a9.5 9.5 0 1 0 19 0a9.5 9.5 0 0 0-19 0M12 12l6.7-6.7', lineWidth: 4.2 },
  'logo-text': { area: LETTERS, box: Object.values(LETTERS_BOX).join(' ') },
  'pause-circle': { line: `${circle}M10 9v6M14 9v6` },
  'play-circle': { line: `${circle}M10 8.5v7l5.5-3.5z` },
  'plus-small': { line: 'M12 8v8M8 12h8' },
  stopclock: { line: `${circle}M12 12l6.3-6.3` },
  'timesheet-icon': {
    line: 'M12.5 21H7a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2h10a2 2 0 0 1 2 2v5.5M9 7.5h6M9 11.5h3M13.3 17.5a4.2 4.2 0 1 0 8.4 0a4.2 4.2 0 0 0-8.4 0M17.5 17.5l1.7-1.7',
  },
  triangle: {
    area: 'M4.6 8.2h14.8c1 0 1.5 1.1.9 1.9l-7.4 8.3c-.5.5-1.3.5-1.8 0L3.7 10.1c-.6-.8-.1-1.9.9-1.9z',
  },
} satisfies Record<string, Glyph>;

const each = (paths: Record<string, string>, part: 'line' | 'area'): Record<string, Glyph> =>
  Object.fromEntries(Object.entries(paths).map(([id, path]) => [id, { [part]: path }]));

export const glyphs: Record<string, Glyph> = { ...each(outlines, 'line'), ...each(fills, 'area'), ...own };
