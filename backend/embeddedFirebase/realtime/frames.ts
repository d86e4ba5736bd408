interface Handlers {
  /** How long a message may be. */
  longest(): number;
  message(text: string): void;
  /** Gets the beginning of a message that is too long; the rest is not kept. */
  tooLong(beginning: string): void;
}

export interface FrameReader {
  read(frame: Buffer): void;
  /** What is kept of an unfinished message, in bytes. */
  held(): number;
}

/** What a part costs beside its bytes: it may have a single one. */
const OVERHEAD = 200;

/**
 * Puts the messages of a client together again: it cuts long ones into parts and sends their number first. Parts stay
 * bytes until the last is here: texts would be moved about by the garbage collector, for which everybody waits.
 */
export function createFrameReader({ longest, message, tooLong }: Handlers): FrameReader {
  let [missing, length, parts]: [number, number, Uint8Array[]] = [0, 0, []];
  return {
    held: () => (length <= longest() ? length : 0) + OVERHEAD * parts.length,
    read(frame) {
      if (missing === 0 && frame.length <= 6 && /^\d+$/.test(String(frame))) {
        // "0" only keeps the connection alive.
        missing = Number(String(frame));
        return;
      }
      length += frame.length;
      const isWhole = length <= longest();
      if (isWhole) parts.push(alone(frame));
      else parts = [alone((parts[0] ?? frame).subarray(0, 100))];
      missing = Math.max(0, missing - 1);
      if (missing > 0) return;
      const text = Buffer.concat(parts).toString();
      [length, parts] = [0, []];
      if (isWhole) message(text);
      else tooLong(text);
    },
  };
}

/** A slice keeps everything in memory that came along with it. */
const alone = (part: Uint8Array) => (2 * part.length < part.buffer.byteLength ? new Uint8Array(part) : part);
