import type { FileRecord } from '@/domain/records/file';

/** There is no path to a file that the browser has downloaded. */
export const getFilePath = (_file: FileRecord): string => '';

/** Fetches a file and hands it to the browser as a download. */
export async function downloadFile({ name, ext, url }: FileRecord): Promise<string> {
  const answer = await fetch(url);
  if (!answer.ok) throw new Error(`Download failed with status ${answer.status}`);
  startDownload(await answer.blob(), `${name}.${ext}`);
  return '';
}

/** The browser opens what it has downloaded. */
export async function openFile(file: FileRecord): Promise<void> {
  await downloadFile(file);
}

/** The browser has downloads instead. */
export async function shareFile(): Promise<void> {}

/** Hands over a file that the server has made. */
export async function downloadBase64(fileName: string, base64: string, mimeType: string): Promise<void> {
  const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
  startDownload(new Blob([bytes], { type: mimeType }), fileName);
}

function startDownload(content: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(content);
  link.download = name;
  link.click();
  // The browser reads it after the click.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}
