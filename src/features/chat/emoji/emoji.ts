export interface Emoji {
  /** The code points in hexadecimal, joined by "-". */
  unified: string;
  short_names: string[];
  category: string;
  /** The version of the standard that brought it. */
  added_in: string;
}

export const Categories = {
  history: { symbol: '🕘', name: 'Recently used' },
  emotion: { symbol: '😀', name: 'Smileys & Emotion' },
  people: { symbol: '🧑', name: 'People & Body' },
  nature: { symbol: '🦄', name: 'Animals & Nature' },
  food: { symbol: '🍔', name: 'Food & Drink' },
  activities: { symbol: '\u26BE\uFE0F', name: 'Activities' },
  places: { symbol: '\u2708\uFE0F', name: 'Travel & Places' },
  objects: { symbol: '💡', name: 'Objects' },
  symbols: { symbol: '🔣', name: 'Symbols' },
  flags: { symbol: '\u{1F3F3}\uFE0F\u200D\u{1F308}', name: 'Flags' },
} as const;

export type Category = (typeof Categories)[keyof typeof Categories];

export const charFromEmojiObject = ({ unified }: Emoji): string =>
  String.fromCodePoint(...unified.split('-').map((point) => Number.parseInt(point, 16)));

/** What the device's font can draw, in the order of the tabs. */
export function drawableEmoji(all: readonly Emoji[], platform: { OS: string; Version?: string | number }): Emoji[] {
  const newest = platform.OS === 'ios' ? Infinity : Number(platform.Version) < 29 ? 11 : 12.1;
  return Object.values(Categories).flatMap(({ name }) =>
    all.filter((emoji) => emoji.category === name && Number(emoji.added_in) <= newest),
  );
}

export function filterEmoji(all: Emoji[], history: Emoji[], category: Category | undefined, search: string): Emoji[] {
  const inCategory =
    category === Categories.history ? history : all.filter((emoji) => !category || emoji.category === category.name);
  // The names have no spaces.
  const wanted = search.trim().toLowerCase().replaceAll(' ', '_');
  return inCategory.filter((emoji) => emoji.short_names.some((name) => name.includes(wanted)));
}
