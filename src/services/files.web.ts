import type { FileRecord } from '@/domain/records/file';

/** Fetches a file and hands it to the browser as a download. There is no path to it afterwards. */
export async function downloadFile({ name, ext, url }: FileRecord): Promise<string> {
  const answer = await fetch(url);
  if (!answer.ok) throw new Error(`Download failed with status ${answer.status}`);
  const link = document.createElement('a');
  link.href = URL.createObjectURL(await answer.blob());
  link.download = `${name}.${ext}`;
  link.click();
  // The browser reads it after the click.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
  return '';
}

/** The browser has downloads instead. */
export async function shareFile(): Promise<void> {}
