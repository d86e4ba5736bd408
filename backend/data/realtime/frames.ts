/** The client cuts a message longer than this into parts and sends their number first. */
const PART_LENGTH = 16_384;
/** What the client may write at once: 16 MB. */
const MOST_PARTS = (16 * 1024 * 1024) / PART_LENGTH;

interface Handlers {
  message(text: string): void;
  /** Gets the first part of a message that is too long; the rest is not kept. */
  tooLong(beginning: string): void;
}

/** Puts the messages of a client together again. */
export function createFrameReader({ message, tooLong }: Handlers): (frame: string) => void {
  let parts: string[] = [];
  let expected = 0;
  let missing = 0;
  return (frame) => {
    if (missing === 0) {
      if (!/^\d{1,6}$/.test(frame)) return message(frame);
      // "0" only keeps the connection alive.
      expected = missing = Number(frame);
      return;
    }
    if (parts.length === 0 || expected <= MOST_PARTS) parts.push(frame);
    missing -= 1;
    if (missing > 0) return;
    const text = parts.join('');
    parts = [];
    if (expected > MOST_PARTS) tooLong(text);
    else message(text);
  };
}
