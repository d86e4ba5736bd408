import { randomBytes } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { getStorage } from 'firebase-admin/storage';
import { readSettings } from '../settings';
import { OWNER } from './people';

export type PictureName = 'rafters.jpg' | 'roof-plan.png' | 'shed.jpg';

export const readPicture = (name: PictureName) => readFileSync(new URL(`pictures/${name}`, import.meta.url));

export const typeOfPicture = (name: PictureName) => (name.endsWith('.png') ? 'image/png' : 'image/jpeg');

/** Stores an object as the app does. Answers with its download address. */
export async function upload(name: string, content: Buffer, contentType: string, id?: string): Promise<string> {
  const bucket = getStorage().bucket();
  const metadata = { contentType, metadata: { uploader: OWNER.uid, ...(id && { id }) } };
  await bucket.file(name).save(content, { resumable: false, metadata });
  const path = `/v0/b/${bucket.name}/o/${encodeURIComponent(name)}`;
  const answer = await fetch(`${process.env.STORAGE_EMULATOR_HOST}${path}`, {
    headers: { Authorization: 'Bearer owner' },
  });
  if (!answer.ok) throw new Error(`${name} has no download address.`);
  const { downloadTokens } = await answer.json();
  return `${readSettings().WEB_URL}${path}?alt=media&token=${downloadTokens}`;
}

/** A picture for a message or an instruction. */
export async function uploadPicture(folder: 'Media' | 'ChatMedia', name: PictureName) {
  const storagePath = `${folder}/${randomBytes(18).toString('hex')}-${Date.now()}`;
  const uri = await upload(storagePath, readPicture(name), typeOfPicture(name));
  return { type: 'image', uri, storagePath, width: 800, height: 600 } as const;
}
