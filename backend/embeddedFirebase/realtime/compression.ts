import type { Caller } from '../contracts';

/** In bytes. Shorter answers gain nothing. */
const SHORT = 1024;
/**
 * Answers to one caller at a time; further ones leave as they are. Browsers compress even their shortest messages, and to be
 * read these wait for the same few threads as all long answers.
 */
const MOST = 10;
const running = new Map<string, number>();

/** Whether an answer is to be compressed. If so, `end` must be called once it has left. */
export function beginCompression(caller: Caller, length: number): { end(): void } | undefined {
  const name = caller === null || caller === 'admin' ? '' : caller.sub;
  const others = running.get(name) ?? 0;
  if (length < SHORT || others >= MOST) return undefined;
  running.set(name, others + 1);
  return {
    end() {
      const left = (running.get(name) ?? 1) - 1;
      if (left > 0) running.set(name, left);
      else running.delete(name);
    },
  };
}
