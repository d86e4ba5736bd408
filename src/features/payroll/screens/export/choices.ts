import { equalArrayContents } from '@/domain/utils/collections';

/** The ids that a request names: none when it is for everybody. */
export function idsToRequest(chosen: readonly string[], everybody: readonly string[]): readonly string[] | undefined {
  return chosen.length === 0 || equalArrayContents(chosen, everybody) ? undefined : chosen;
}

const LONGEST_NAME = 15;

export function listJobNames(names: readonly string[]): string {
  const shorten = (letters: string[]) =>
    letters.length < LONGEST_NAME ? letters.join('') : `${letters.slice(0, LONGEST_NAME).join('')}...`;
  return names.map((name) => shorten([...name])).join(', ');
}
