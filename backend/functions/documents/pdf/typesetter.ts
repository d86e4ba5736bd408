import { colors } from './colors';
import type { Weight } from './fonts';
import { type Direction, directionOf, type Run, toCharacters, toPrintable, toRuns } from './runs';

export interface TextStyle {
  size: number;
  weight?: Weight;
  color?: string;
  /** Which part of the text stands at `x`. */
  align?: 'left' | 'center' | 'right';
}

/** One line of a text, with the direction of the whole. */
export interface Line {
  text: string;
  direction: Direction;
}

export interface Typesetter {
  width(text: string | Line, style: TextStyle): number;
  /** Breaks at spaces, and within a word only when that alone is too wide: after its hyphens, if it has any. */
  wrap(text: string, width: number, style: TextStyle): Line[];
  /** One line, which ends in an ellipsis if the text does not fit. */
  shorten(text: string, width: number, style: TextStyle): Line;
  /** `y` is the baseline. */
  draw(text: string | Line, x: number, y: number, style: TextStyle): void;
}

/** Widths are those at the size 1. */
interface SetLine {
  runs: (Run & { width: number })[];
  width: number;
}

const MOST_CACHED = 20_000;
/** So many characters fit no line, which is quicker known than measured. */
const LONGEST_LINE = 200;

/** Every text of a document goes through here; the library's own wrapping and aligning know one font and one direction. */
export function createTypesetter(doc: PDFKit.PDFDocument): Typesetter {
  const cache = new Map<string, SetLine>();
  const registered = new Set<string>();

  function set(text: string | Line, weight: Weight = 'regular'): SetLine {
    const key = typeof text === 'string' ? `${weight} any ${text}` : `${weight} ${text.direction} ${text.text}`;
    const cached = cache.get(key);
    if (cached) return cached;
    const line = typeof text === 'string' ? { text: toPrintable(text), direction: directionOf(text) } : text;
    const runs = toRuns(line.text, weight, line.direction).map((run) => ({ ...run, width: measure(run) }));
    const made = { runs, width: runs.reduce((sum, run) => sum + run.width, 0) };
    if (cache.size >= MOST_CACHED) cache.clear();
    cache.set(key, made);
    return made;
  }

  function measure({ face, text }: Run): number {
    if (!registered.has(face.name)) doc.registerFont(face.name, face.font);
    registered.add(face.name);
    return doc.font(face.name, 1).widthOfString(text);
  }

  const width: Typesetter['width'] = (text, { size, weight }) => set(text, weight).width * size;

  function wrap(text: string, most: number, style: TextStyle): Line[] {
    const direction = directionOf(text);
    const lines = text
      .split(/\r?\n/)
      .flatMap((paragraph) => breakLines(toPrintable(paragraph), most, (part) => width(part, style)));
    return lines.map((line) => ({ text: line, direction }));
  }

  return {
    width,
    wrap,
    shorten(text, most, style) {
      const whole = { text: toPrintable(text).slice(0, LONGEST_LINE), direction: directionOf(text) };
      if (width(whole, style) <= most) return whole;
      return { ...whole, text: `${wrap(whole.text, most - width('…', style), style)[0]?.text ?? ''}…` };
    },
    draw(text, x, y, { size, weight, color = colors.text, align = 'left' }) {
      const line = set(text, weight);
      let left = x - line.width * size * { left: 0, center: 0.5, right: 1 }[align];
      doc.fillColor(color);
      for (const run of line.runs) {
        if (run.text.trim())
          doc.font(run.face.name, size).text(run.text, left, y, { lineBreak: false, baseline: 'alphabetic' });
        left += run.width * size;
      }
    },
  };
}

function breakLines(paragraph: string, most: number, widthOf: (part: string) => number): string[] {
  const lines: string[] = [];
  let line = '';
  let used = 0;
  const endLine = () => {
    lines.push(line);
    [line, used] = ['', 0];
  };
  const widthOfWord = (word: string) => (word.length > LONGEST_LINE ? Infinity : widthOf(word));
  for (const word of paragraph.split(' ').filter(Boolean)) {
    const width = widthOfWord(word);
    if (line && used + widthOf(' ') + width > most) endLine();
    if (width <= most) {
      used += (line ? widthOf(' ') : 0) + width;
      line += line ? ` ${word}` : word;
      continue;
    }
    for (const part of word.split(/(?<=-)/)) {
      if (line && used + widthOfWord(part) > most) endLine();
      for (const character of toCharacters(part)) {
        if (line && used + widthOf(character) > most) endLine();
        used += widthOf(character);
        line += character;
      }
    }
  }
  return [...lines, line];
}
