import { vi } from 'vitest';
import { downloadBase64 } from './files';

test('a browser saves what the server has made under its name', async () => {
  const create = vi.spyOn(URL, 'createObjectURL');
  const click = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    expect(this.download).toBe('Invoice 7.pdf');
  });
  await downloadBase64('Invoice 7.pdf', 'JVBE/w==', 'application/pdf');
  expect(click).toHaveBeenCalledTimes(1);
  const [content] = create.mock.calls[0] ?? [];
  if (!(content instanceof Blob)) throw new Error('Nothing was saved.');
  expect(content.type).toBe('application/pdf');
  expect([...new Uint8Array(await content.arrayBuffer())]).toEqual([0x25, 0x50, 0x44, 0xff]);
});
