/** What somebody put in the place of the lines from `start` up to `end`. */
interface Change {
  start: number;
  end: number;
  lines: readonly string[];
}

/**
 * Lays an edited text over the stored one, on which others may have worked meanwhile: the lines of both people stand, one after
 * the other where they changed the same place. What stands whole in the other's change there stands once.
 */
export function mergeTexts(stored: string, opened: string, edited: string): string {
  const before = toLines(opened);
  const theirs = findChanges(before, toLines(stored));
  const own = withoutRepeated(findChanges(before, toLines(edited)), theirs);
  const changes = [...withoutRepeated(theirs, own), ...own].sort((a, b) => a.start - b.start || a.end - b.end);
  let next = 0;
  const merged = changes.flatMap(({ start, end, lines }) => {
    const untouched = before.slice(next, start);
    next = Math.max(next, end);
    return [...untouched, ...lines];
  });
  return [...merged, ...before.slice(next)].join('\n').trim();
}

const toLines = (text: string): string[] => (text ? text.split('\n') : []);

const withoutRepeated = (changes: readonly Change[], others: readonly Change[]): Change[] =>
  changes.map((change) => (others.some((other) => repeats(other, change)) ? { ...change, lines: [] } : change));

function repeats(other: Change, { start, end, lines }: Change): boolean {
  const shared = Math.min(end, other.end) - Math.max(start, other.start);
  const [block, own] = [asBlock(other.lines), asBlock(lines)];
  if (shared > 0 || (start === other.start && end === start && other.end === start)) return block.includes(own);
  // Of two neighbouring lines each was replaced for itself.
  if (shared < 0 || (start !== end && other.start !== other.end)) return false;
  // A line put in beside a replaced one may be part of that change, on its side.
  return start === other.start ? block.startsWith(own) : block.endsWith(own);
}

const asBlock = (lines: readonly string[]): string => ['', ...lines, ''].join('\n');

/** Where more lines differ, all of it counts as one change: the search takes the square of their number. */
const MOST_EDITS = 500;

/** A way through two texts: how many lines of each it has passed, of which the last `equal` ones are the same in both. */
interface Way {
  x: number;
  y: number;
  equal: number;
  from?: Way;
}

/** The changes that take out and put in the fewest lines. */
function findChanges(before: readonly string[], after: readonly string[]): Change[] {
  const shorter = Math.min(before.length, after.length);
  let start = 0;
  while (start < shorter && before[start] === after[start]) start++;
  let rest = 0;
  while (rest < shorter - start && before.at(-1 - rest) === after.at(-1 - rest)) rest++;

  const old = before.slice(start, before.length - rest);
  const fresh = after.slice(start, after.length - rest);
  const changes: Change[] = [];
  let [x, y] = [old.length, fresh.length];
  for (let way: Way | undefined = findWay(old, fresh); way; way = way.from) {
    if (way.equal === 0 && way.from) continue;
    if (way.x < x || way.y < y) changes.unshift({ start: start + way.x, end: start + x, lines: fresh.slice(way.y, y) });
    [x, y] = [way.x - way.equal, way.y - way.equal];
  }
  return changes;
}

/** The search of Myers: each round takes out or puts in one more line, and on each diagonal only the furthest way goes on. */
function findWay(before: readonly string[], after: readonly string[]): Way {
  const furthest = new Map<number, Way>();
  for (let edits = 0; edits <= MOST_EDITS; edits++) {
    for (let diagonal = -edits; diagonal <= edits; diagonal += 2) {
      const [left, above] = [furthest.get(diagonal - 1), furthest.get(diagonal + 1)];
      const x = Math.max(left ? left.x + 1 : 0, above?.x ?? 0);
      const y = x - diagonal;
      let equal = 0;
      while (x + equal < before.length && y + equal < after.length && before[x + equal] === after[y + equal]) equal++;
      const way = { x: x + equal, y: y + equal, equal, from: left && x === left.x + 1 ? left : above };
      if (way.x === before.length && way.y === after.length) return way;
      furthest.set(diagonal, way);
    }
  }
  return { x: 0, y: 0, equal: 0 };
}
