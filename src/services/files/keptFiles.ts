import {
  cacheDirectory,
  copyAsync,
  deleteAsync,
  documentDirectory,
  makeDirectoryAsync,
  moveAsync,
  readDirectoryAsync,
} from 'expo-file-system/legacy';

// Copies of files that wait for their upload. The system may empty the cache in which pickers leave them.

/** Each clears up after itself, and so has a place of its own. */
export type Keeper = 'chat' | 'clock';

/**
 * Answers with the address of the copy. Its ending stays, since the type of an upload is told by it. Where there is no
 * room for a copy, the file itself moves.
 */
export async function keepFile(keeper: Keeper, name: string, uri: string): Promise<string> {
  const to = `${folderOf(keeper)}${name}${/\.\w+$/.exec(uri)?.[0] ?? ''}`;
  await makeDirectoryAsync(folderOf(keeper), { intermediates: true });
  // The app may end in the middle of a copy, and would take the half for the whole at its next start.
  const part = `${cacheDirectory}${name}.part`;
  try {
    await copyAsync({ from: uri, to: part });
    await moveAsync({ from: part, to });
  } catch {
    await deleteAsync(part, { idempotent: true });
    await moveAsync({ from: uri, to });
  }
  return to;
}

/** The address of a copy in this run of the app: an update may have moved the folder. */
export async function reopenKeptFile(keeper: Keeper, name: string): Promise<string | undefined> {
  const file = (await list(keeper)).find((other) => nameOf(other) === name);
  return file && `${folderOf(keeper)}${file}`;
}

export async function dropKeptFiles(keeper: Keeper, isOver: (name: string) => boolean): Promise<void> {
  const files = (await list(keeper)).filter((file) => isOver(nameOf(file)));
  await Promise.all(files.map((file) => deleteAsync(`${folderOf(keeper)}${file}`, { idempotent: true })));
}

async function list(keeper: Keeper): Promise<string[]> {
  await makeDirectoryAsync(folderOf(keeper), { intermediates: true });
  return readDirectoryAsync(folderOf(keeper));
}

const folderOf = (keeper: Keeper) => `${documentDirectory}kept/${keeper}/`;

const nameOf = (file: string) => file.replace(/\.\w+$/, '');
