import { generateUid } from '@/domain/utils/ids';
import { dropKeptFiles, keepFile, reopenKeptFile } from '@/services/files/keptFiles';
import { notify } from '@/services/reporting/notify';

// A waiting photo is known by its name: its address does not outlive this run of the app.

const addresses = new Map<string, Promise<string>>();

/** Answers with the name at once, since a clock event waits for no disk. */
export function saveLocalClockPhoto(uri: string): string {
  const name = `clock-photo-${generateUid()}`;
  const address = keepFile('clock', name, uri).catch((error: unknown) => {
    notify(error);
    // One that cannot be kept may still be uploaded from where it is.
    return uri;
  });
  addresses.set(name, address);
  return name;
}

/** The address under which a waiting photo can be read; nothing when it is gone. */
export async function locateLocalPhoto(name: string): Promise<string | undefined> {
  if (isAddress(name)) return name;
  return addresses.get(name) ?? reopenKeptFile('clock', name);
}

/** Removes a clock photo that is stored on the server now. */
export async function deleteLocalPhoto(name: string): Promise<void> {
  addresses.delete(name);
  if (!isAddress(name)) await dropKeptFiles('clock', (other) => other === name);
}

const isAddress = (name: string) => name.includes(':');
