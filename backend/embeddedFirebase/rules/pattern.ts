const CHARACTER = String.raw`(?:\\[dwsDWS]|\\[^A-Za-z0-9]|\[\^?(?:\\.|[^\\\]])+\]|[^\\()[\]{}*+?|^$])`;
const ITEM = new RegExp(String.raw`${CHARACTER}(?:([*+?]|\{\d+,\d*\})|\{\d+\})?`, 'y');

/**
 * People choose the texts that rules match, so a pattern must not be able to take long. Only sequences of single
 * characters and classes are known, of which one may repeat freely: they are done in one pass over the text.
 * Returns undefined for anything else.
 */
export function quickPattern(source: string): RegExp | undefined {
  const inner = source.replace(/^\^/, '').replace(/\$$/, '');
  let free = 0;
  for (ITEM.lastIndex = 0; ITEM.lastIndex < inner.length;) {
    const item = ITEM.exec(inner);
    if (!item) return undefined;
    if (item[1]) free++;
  }
  const anchored = source.startsWith('^');
  return free <= (anchored ? 1 : 0) ? new RegExp(source) : undefined;
}
