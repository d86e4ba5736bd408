import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { create, type Font } from 'fontkit';

export type Weight = 'regular' | 'semibold' | 'heavy';

export interface Face {
  name: string;
  /** Parsed once: that takes longer than to draw a page. */
  font: Font;
  has(codePoint: number): boolean;
}

/** Ours first; then one with more currency signs, Cyrillic and Greek; then Arabic. */
const FAMILIES = [
  ['hanken-grotesk', 'HankenGrotesk'],
  ['noto-sans', 'NotoSans'],
  ['noto-sans-arabic', 'NotoSansArabic'],
] as const;

const STYLES: Record<Weight, string> = { regular: '400Regular', semibold: '600SemiBold', heavy: '800ExtraBold' };

/** The first face that can draw all of a character with its marks. */
export function findFace(character: string, weight: Weight): Face | undefined {
  const codePoints = Array.from(character, (part) => part.codePointAt(0) ?? 0);
  for (const [folder, family] of FAMILIES) {
    const face = openFace(folder, family, STYLES[weight]);
    if (codePoints.every(face.has)) return face;
  }
  return undefined;
}

const packages = createRequire(import.meta.url);
const opened = new Map<string, Face>();

function openFace(folder: string, family: string, style: string): Face {
  const name = `${family}_${style}`;
  let face = opened.get(name);
  if (!face) {
    const font = create(readFileSync(packages.resolve(`@expo-google-fonts/${folder}/${style}/${name}.ttf`)));
    if (!('layout' in font)) throw new Error(`${name} holds several fonts.`);
    const known = new Set(font.characterSet);
    face = { name, font, has: (codePoint) => known.has(codePoint) };
    opened.set(name, face);
  }
  return face;
}
