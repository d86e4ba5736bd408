/** A fresh download address of a stored object, by its path or by an address of it. */
export async function getStorageUrl(address: string): Promise<string> {
  const { getDownloadURL, getStorage, ref } = await import('firebase/storage');
  return getDownloadURL(ref(getStorage(), address));
}
