import createBidi from 'bidi-js';
import { type Face, findFace, type Weight } from './fonts';

// The PDF library joins Arabic letters, but neither orders words nor falls back to another font.

export type Direction = 'ltr' | 'rtl';

/** Neighbouring characters that one font draws in one go. */
export interface Run {
  text: string;
  face: Face;
}

const bidi = createBidi();
const graphemes = new Intl.Segmenter('en', { granularity: 'grapheme' });

const ARABIC = /\p{scx=Arabic}/u;
/** No script needs more marks on one letter, and placing thousands takes long. */
const PILED_MARKS = /([\p{M}\p{Cf}]{4})[\p{M}\p{Cf}]+/gu;
const ASCII = /^[ -~]*$/;
const EMOJI = /\p{Extended_Pictographic}|\p{Regional_Indicator}/u;
/** They only ask for the coloured form of the character before them. */
const EMOJI_MARKS = /[\uFE0E\uFE0F\u20E3]/g;

/** Signs that none of the fonts has, with what stands for them. */
const SPELLED = new Map(
  ['฿THB ', '৳BDT ', '៛KHR ', '֏AMD ', '✓√', '✗×', '✘×', '☒×', '⌀Ø'].map(([sign, ...text]) => [sign, text.join('')]),
);
/** The squares, diamonds, stars and arrows of pasted lists, three of them as word processors name them. */
const BULLETS =
  /[\uF0A7\uF0B7\uF0D8\u25A0-\u25C9\u25CB-\u25FF\u2605\u2606\u2610\u2720-\u274B\u274D-\u2756\u2794-\u27BE]/g;

/** A text without what cannot be drawn in a line. */
export function toPrintable(text: string): string {
  if (ASCII.test(text)) return text;
  const printable = text
    .normalize('NFC')
    .replace(/[\p{Cc}\p{Z}]/gu, ' ')
    .replace(/\p{Bidi_Control}/gu, '')
    .replace(EMOJI_MARKS, '')
    .replace(PILED_MARKS, '$1')
    .replace(/[^ -~]/gu, spell)
    .replace(BULLETS, '•');
  return EMOJI.test(printable) ? withoutEmoji(printable) : printable;
}

/** Units of one sign, and letters of another width or style, are written as usual. Raised digits would become part of a number. */
function spell(sign: string): string {
  const isKept = /[\p{No}\p{M}\p{Extended_Pictographic}]/u.test(sign) || findFace(sign, 'regular');
  return SPELLED.get(sign) ?? (isKept ? sign : sign.normalize('NFKC'));
}

/** Beside words they are decoration. Alone they stay, so that the cell is not empty. */
function withoutEmoji(text: string): string {
  const characters = toCharacters(text).filter((character) => !EMOJI.test(character) || findFace(character, 'regular'));
  return characters.join('').replace(/ +/g, ' ').trim() || text;
}

/** The first letter decides. */
export function directionOf(text: string): Direction {
  return ARABIC.test(/\p{L}/u.exec(text)?.[0] ?? '') ? 'rtl' : 'ltr';
}

/** Letters with their marks. */
export function toCharacters(text: string): string[] {
  return ASCII.test(text) ? text.split('') : Array.from(graphemes.segment(text), ({ segment }) => segment);
}

/** A printable line from left to right. What no font has becomes the replacement character. */
export function toRuns(line: string, weight: Weight, direction: Direction): Run[] {
  const embedding = direction === 'rtl' || ARABIC.test(line) ? bidi.getEmbeddingLevels(line, direction) : undefined;
  const runs: (Run & { start: number; level: number; isAlone: boolean })[] = [];
  let start = 0;
  for (const character of toCharacters(line)) {
    const level = embedding?.levels[start] ?? 0;
    const isReversed = level % 2 === 1;
    const mirrored = (isReversed && bidi.getMirroredCharacter(character)) || character;
    const own = findFace(mirrored, weight);
    const face = own ?? findFace('\uFFFD', weight);
    const text = own ? mirrored : '\uFFFD';
    // The font engine turns round each run of Arabic script, also one of digits, and no other.
    const isAlone = embedding !== undefined && isReversed !== ARABIC.test(text);
    const last = runs.at(-1);
    if (last && !last.isAlone && !isAlone && last.face === face && last.level === level) last.text += text;
    else if (face) runs.push({ text, face, start, level, isAlone });
    start += character.length;
  }
  if (!embedding) return runs;
  const places = new Map(bidi.getReorderedIndices(line, embedding).map((logical, visual) => [logical, visual]));
  return runs.sort((a, b) => (places.get(a.start) ?? 0) - (places.get(b.start) ?? 0));
}
