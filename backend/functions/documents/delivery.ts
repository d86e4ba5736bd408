import { randomUUID } from 'node:crypto';
import { createMailer, type Mail } from '../outgoing/mailer';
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
}

export const toReply = ({ name, type, data }: DocumentFile): FileReply => ({
  name,
  type,
  data: data.toString('base64'),
});

/** Past the outbox, whose entries are too small for files. So nothing is tried again, and the caller must hear of a failure. */
export async function mailDocument(mail: Omit<Mail, 'key' | 'files'>, file: DocumentFile): Promise<void> {
  try {
    await createMailer().send({ ...mail, key: `${mail.kind}-${randomUUID()}`, files: [file] });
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
