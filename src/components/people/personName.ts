import type { Company } from '@/domain/records/company';

/** The room that an avatar has for letters, as the parts that texts are stored in. */
const LETTERS = 2;

/** The first two characters of a name; one alone if both together are too much. */
export function initialsOf(name: string): string {
  const [first = '', second = ''] = name.normalize();
  const both = first + second;
  return both.length > LETTERS ? first : both;
}

interface Named {
  explicitName?: string;
  user?: { name?: string | null } | null;
}

/** What an avatar goes by. Somebody without a name goes by the company's. */
export function avatarName({ explicitName, user }: Named, company: Company): string {
  if (typeof explicitName === 'string') return explicitName;
  return user ? user.name || company.displayName || '' : '';
}

interface Room {
  /** What the row may take. */
  width?: number;
  size: number;
  maxEmployees?: number;
}

/** How many of a row of avatars are shown; with a width, the last place is the rest's. */
export function shownAvatars({ width, size, maxEmployees }: Room): number {
  if (width === undefined) return maxEmployees ?? 5;
  return Math.max(0, Math.min(Math.floor(width / size) - 1, maxEmployees ?? Infinity));
}
