import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

/**
 * Another one with each update that may work out totals differently. It is read when the process starts: an update changes the files
 * while the server still runs by the old ones. The functions of the cloud have it from their bundle.
 */
export const codeVersion = process.env.BUNDLE_VERSION ?? hashSources();

function hashSources(): string {
  const hash = createHash('sha256');
  for (const folder of ['../../../src/domain', '..']) {
    const path = join(import.meta.dirname, folder);
    const files = readdirSync(path, { recursive: true, encoding: 'utf8' });
    const sources = files.filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'));
    for (const file of sources.toSorted()) hash.update(readFileSync(join(path, file)));
  }
  return hash.digest('base64url');
}
