import type { Mail } from '../outgoing/mailer';
import { sendWithFiles } from '../outgoing/outbox';
import { refusal } from '../shared/callers';

export interface DocumentFile {
  name: string;
  type: string;
  data: Buffer;
}

/** What the app gets: the content is Base64. */
export interface FileReply {
  name: string;
  type: string;
  data: string;
  /** The mail with it did not go out. */
  unsent?: boolean;
}

export const toReply = ({ name, type, data }: DocumentFile): FileReply => ({
  name,
  type,
  data: data.toString('base64'),
});

/** Nothing is tried again by itself, so the caller must hear of a failure. */
export async function mailDocument(mail: Omit<Mail, 'files'>, file: DocumentFile): Promise<void> {
  try {
    await sendWithFiles({ ...mail, files: [file] });
  } catch (error) {
    console.error(`The ${mail.kind} did not go out.`, error);
    throw refusal('mail-not-sent', 'unavailable');
  }
}

/** In bytes, of which a whole name may have 255. Letters take up to four. */
const LONGEST_PART = 60;

/** A name that every file system takes, from texts that people typed. */
export function toFileName(parts: readonly string[], extension: string): string {
  const words = parts.map((part) => {
    const letters = part.normalize().replace(/[^\p{L}\p{M}\p{N}]+/gu, ' ');
    // A letter that was cut in half reads as this sign.
    return Buffer.from(letters.trim())
      .subarray(0, LONGEST_PART)
      .toString()
      .replace(/\uFFFD+$/, '');
  });
  return `${words.join(' ').trim().replace(/ +/g, '-')}.${extension}`;
}
