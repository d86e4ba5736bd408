/** The file itself, which stays on the native side: `fetch` would copy a whole video through memory as text. */
export function readFile(path: string): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    const fail = () => reject(new Error(`Reading a file failed with status ${request.status}`));
    request.responseType = 'blob';
    // Local files have the status 0.
    request.onload = () => (request.status < 400 ? resolve(request.response) : fail());
    request.onerror = fail;
    request.open('GET', path);
    request.send();
  });
}
