interface Handlers {
  /** How long a message may be. */
  longest(): number;
  message(text: string): void;
  /** Gets the beginning of a message that is too long; the rest is not kept. */
  tooLong(beginning: string): void;
}

export interface FrameReader {
  read(frame: string): void;
  /** The length of what is kept of an unfinished message. */
  held(): number;
}

/** Puts the messages of a client together again: it cuts long ones into parts and sends their number first. */
export function createFrameReader({ longest, message, tooLong }: Handlers): FrameReader {
  let [missing, length, text] = [0, 0, ''];
  return {
    held: () => text.length,
    read(frame) {
      if (missing === 0 && /^\d{1,6}$/.test(frame)) {
        // "0" only keeps the connection alive.
        missing = Number(frame);
        return;
      }
      length += frame.length;
      const isWhole = length <= longest();
      text = isWhole ? text + frame : beginningOf(text || frame);
      missing = Math.max(0, missing - 1);
      if (missing > 0) return;
      const finished = text;
      [length, text] = [0, ''];
      if (isWhole) message(finished);
      else tooLong(finished);
    },
  };
}

/** A copy: a slice would keep the whole text alive. */
const beginningOf = (text: string) => Buffer.from(text.slice(0, 100)).toString();
