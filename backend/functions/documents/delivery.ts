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

const LONGEST_PART = 40;

/** A name that every file system takes, from texts that people typed. */
export function toFileName(parts: readonly string[], extension: string): string {
  const words = parts.map((part) =>
    [...part.replace(/[^\p{L}\p{M}\p{N}]+/gu, ' ').trim()].slice(0, LONGEST_PART).join(''),
  );
  return `${words.join(' ').trim().replace(/ +/g, '-')}.${extension}`;
}
