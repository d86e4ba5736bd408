import {
  deleteObject,
  getBytes,
  getDownloadURL,
  getMetadata,
  list,
  listAll,
  ref,
  updateMetadata,
  uploadBytes,
  uploadBytesResumable,
} from 'firebase/storage';
import { equal, fails } from './expect';
import type { Suite } from './types';

const bytes = (text: string) => new TextEncoder().encode(text);

export const storageSuite: Suite = (connect) => [
  [
    'storage: a file with its details, from upload to deletion',
    async () => {
      const { storage, uid } = await connect();
      const file = ref(storage, `open/${uid}/a b&ü#?.txt`);
      await uploadBytes(file, bytes('hello'), { contentType: 'text/plain', customMetadata: { by: 'ann', to: 'bob' } });
      await updateMetadata(file, { customMetadata: { by: 'eve' }, cacheControl: 'max-age=60' });
      const { size, contentType, customMetadata, cacheControl } = await getMetadata(file);
      equal([size, contentType, cacheControl], [5, 'text/plain', 'max-age=60']);
      equal(customMetadata, { by: 'eve', to: 'bob' });

      const address = await getDownloadURL(file);
      equal(await (await fetch(address)).text(), 'hello');
      const part = await fetch(address, { headers: { Range: 'bytes=1-2' } });
      equal([part.status, part.headers.get('content-range'), await part.text()], [206, 'bytes 1-2/5', 'el']);
      equal((await fetch(address.replace(/token=.*/, 'token=guess'))).status, 403);

      await uploadBytes(file, bytes('again'));
      equal(new TextDecoder().decode(await getBytes(file)), 'again');
      await deleteObject(file);
      await fails(getMetadata(file), 'object-not-found');
    },
  ],
  [
    'storage: large files arrive in pieces and tell their progress',
    async () => {
      const { storage, uid } = await connect();
      const data = Uint8Array.from({ length: 1_500_000 }, (_, i) => i % 251);
      const progress: number[] = [];
      const task = uploadBytesResumable(ref(storage, `open/${uid}/film.bin`), data);
      task.on('state_changed', ({ bytesTransferred }) => void progress.push(bytesTransferred));
      const { metadata } = await task;
      equal(metadata.size, data.length);
      equal(new Set(progress).size >= 3, true, `several steps in ${progress.join()}`);
      const stored = new Uint8Array(await getBytes(ref(storage, metadata.fullPath)));
      equal([stored.length, stored.every((byte, i) => byte === data[i])], [data.length, true]);
    },
  ],
  [
    'storage: folders are listed page by page',
    async () => {
      const { storage, uid } = await connect();
      const folder = ref(storage, `open/${uid}`);
      for (const name of ['a', 'b/1', 'b/2', 'b2', 'c/1', 'd']) await uploadBytes(ref(folder, name), bytes(name));
      const all = await listAll(folder);
      equal(
        [all.items.map((item) => item.name), all.prefixes.map((item) => item.name)],
        [
          ['a', 'b2', 'd'],
          ['b', 'c'],
        ],
      );
      const first = await list(folder, { maxResults: 2 });
      const second = await list(folder, { maxResults: 10, pageToken: first.nextPageToken });
      equal([first.items.length + first.prefixes.length, second.items.length + second.prefixes.length], [2, 3]);
    },
  ],
  [
    'storage: the rules see size, type and what is already there',
    async () => {
      const { storage, uid } = await connect();
      const picture = ref(storage, `small/${uid}.png`);
      const image = { contentType: 'image/png' };
      await fails(uploadBytes(picture, bytes('text')), 'unauthorized');
      await fails(uploadBytes(picture, new Uint8Array(2000), image), 'unauthorized');
      await fails(uploadBytesResumable(picture, new Uint8Array(300_000), image).then(), 'unauthorized');
      await uploadBytes(picture, bytes('picture'), image);
      await fails(uploadBytes(picture, bytes('another'), image), 'unauthorized');
      await fails(deleteObject(picture), 'unauthorized');
      await fails(uploadBytes(ref(storage, 'elsewhere/x'), bytes('x')), 'unauthorized');
    },
  ],
];
