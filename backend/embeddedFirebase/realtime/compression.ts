import type { Share } from '../callers/shares';
import { uidOf } from '../callers/uidOf';

/** In bytes. Shorter answers gain nothing. */
const SHORT = 1024;
/**
 * Connections of one caller that compress at a time; the others' answers leave as they are. Each connection compresses one
 * answer after another, and all long answers share a few threads with files, passwords and whatever browsers have compressed.
 */
const MOST = 2;
const running = new Map<string, Map<Share, number>>();

/** Whether an answer is to be compressed. If so, `end` must be called once it has left. */
export function beginCompression(share: Share, length: number): { end(): void } | undefined {
  const name = uidOf(share.caller);
  const own = running.get(name) ?? new Map<Share, number>();
  if (length < SHORT || (own.size >= MOST && !own.has(share))) return undefined;
  running.set(name, own.set(share, (own.get(share) ?? 0) + 1));
  return {
    end() {
      const left = (own.get(share) ?? 1) - 1;
      if (left > 0) own.set(share, left);
      else own.delete(share);
      if (own.size === 0) running.delete(name);
    },
  };
}
