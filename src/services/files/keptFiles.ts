import {
  copyAsync,
  deleteAsync,
  documentDirectory,
  makeDirectoryAsync,
  readDirectoryAsync,
} from 'expo-file-system/legacy';

// Copies of files that wait for their upload. The system may empty the cache in which pickers leave them.

const FOLDER = `${documentDirectory}kept/`;

/** Answers with the address of the copy. Its ending stays, since the type of an upload is told by it. */
export async function keepFile(name: string, uri: string): Promise<string> {
  const to = `${FOLDER}${name}${/\.\w+$/.exec(uri)?.[0] ?? ''}`;
  await makeDirectoryAsync(FOLDER, { intermediates: true });
  await copyAsync({ from: uri, to });
  return to;
}

/** The address of a copy in this run of the app: an update may have moved the folder. */
export async function reopenKeptFile(name: string): Promise<string | undefined> {
  const file = (await list()).find((other) => nameOf(other) === name);
  return file && `${FOLDER}${file}`;
}

export async function dropKeptFiles(isOver: (name: string) => boolean): Promise<void> {
  const files = (await list()).filter((file) => isOver(nameOf(file)));
  await Promise.all(files.map((file) => deleteAsync(`${FOLDER}${file}`, { idempotent: true })));
}

async function list(): Promise<string[]> {
  await makeDirectoryAsync(FOLDER, { intermediates: true });
  return readDirectoryAsync(FOLDER);
}

const nameOf = (file: string) => file.replace(/\.\w+$/, '');
