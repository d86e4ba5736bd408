import type { StoredObject } from '../contracts';
import { isRecord } from '../http';
import type { ObjectRecord } from './objects';

export const LONGEST_DETAILS = 16 * 1024;

/** What a client may say about an object. A missing key leaves what is stored. */
export interface Details extends Partial<Pick<ObjectRecord, (typeof TEXTS)[number]>> {
  metadata?: Record<string, string | null>;
}

const TEXTS = ['contentType', 'cacheControl', 'contentDisposition', 'contentLanguage'] as const;

export function readDetails(body: Record<string, unknown>): Details {
  const details: Details = {};
  for (const name of TEXTS) {
    const value = body[name];
    // A line break would let a stored text add headers to the answer that carries it.
    if (typeof value === 'string') details[name] = value.replaceAll(/[^\x20-\x7e]/g, '');
    else if (value === null) details[name] = undefined;
  }
  if (isRecord(body.metadata)) {
    details.metadata = {};
    for (const [key, value] of Object.entries(body.metadata)) {
      details.metadata[key] = value === null ? null : String(value);
    }
  }
  return details;
}

/** Keys of the metadata are laid over the stored ones; null takes one away. */
export function withDetails<T extends StoredObject>(object: T, { metadata = {}, ...details }: Details): T {
  const merged = Object.entries({ ...object.metadata, ...metadata }).filter(
    (entry): entry is [string, string] => entry[1] !== null,
  );
  return {
    ...object,
    ...details,
    contentType: details.contentType ?? object.contentType,
    metadata: Object.fromEntries(merged),
  };
}

export function toWire(object: ObjectRecord, bucket: string): object {
  const { name, size, contentType, md5Hash, crc32c, cacheControl, contentLanguage, metadata } = object;
  return {
    name,
    bucket,
    generation: String(object.createdAt * 1000),
    metageneration: String(object.revision),
    contentType,
    contentDisposition: dispositionOf(object),
    contentEncoding: 'identity',
    cacheControl,
    contentLanguage,
    size: String(size),
    md5Hash,
    crc32c,
    etag: object.file,
    storageClass: 'STANDARD',
    timeCreated: new Date(object.createdAt).toISOString(),
    updated: new Date(object.updatedAt).toISOString(),
    downloadTokens: object.downloadToken,
    metadata,
  };
}

export function dispositionOf({ name, contentDisposition }: ObjectRecord): string {
  const fileName = name.slice(name.lastIndexOf('/') + 1);
  return contentDisposition ?? `inline; filename*=utf-8''${encodeURIComponent(fileName)}`;
}
