/** What the client may write at once. */
const LONGEST = 16 * 1024 * 1024;

interface Handlers {
  message(text: string): void;
  /** Gets the beginning of a message that is too long; the rest is not kept. */
  tooLong(beginning: string): void;
}

/** Puts the messages of a client together again: it cuts long ones into parts and sends their number first. */
export function createFrameReader({ message, tooLong }: Handlers): (frame: string) => void {
  let missing = 0;
  let length = 0;
  let parts: string[] = [];
  return (frame) => {
    if (missing === 0 && /^\d{1,6}$/.test(frame)) {
      // "0" only keeps the connection alive.
      missing = Number(frame);
      return;
    }
    length += frame.length;
    if (parts.length === 0 || length <= LONGEST) parts.push(frame);
    missing = Math.max(0, missing - 1);
    if (missing > 0) return;
    const [text, isWhole] = [parts.join(''), length <= LONGEST];
    [length, parts] = [0, []];
    if (isWhole) message(text);
    else tooLong(text);
  };
}
