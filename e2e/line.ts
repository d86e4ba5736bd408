import type { Page } from 'playwright-core';

/** Routes a page's connection to the database, before the page is loaded. Returns what cuts it for good. */
export async function tapLine(page: Page): Promise<() => Promise<void>> {
  const line = await openLine(page);
  return line.cut;
}

/** What a line breaks off at: the first request, a read, a write, or the answer to a write that has arrived. */
export type Loss = 'connection' | 'read' | 'write' | 'answer';

/** The same for a line that comes back, and breaks off where it is told to. */
export async function openLine(page: Page) {
  const sockets = new Set<{ close: () => Promise<void> }>();
  let online = true;
  let planned: { loss: Loss; tell(): void } | undefined;
  const cut = async () => {
    online = false;
    planned?.tell();
    planned = undefined;
    await Promise.all([...sockets].map((socket) => socket.close()));
    sockets.clear();
  };
  const line = {
    /** Milliseconds each way. */
    delay: 0,
    cut,
    mend: () => void (online = true),
    /** Resolves when it has happened. */
    lose: (loss: Loss) =>
      new Promise<void>((tell) => {
        planned = { loss, tell };
        online = true;
      }),
  };
  const pass = (send: () => void) => (line.delay ? void setTimeout(send, line.delay) : send());
  await page.routeWebSocket(/./, (near) => {
    if (!online) return void near.close();
    const far = near.connectToServer();
    sockets.add(near).add(far);
    let awaited: string | undefined;
    near.onMessage((message) => {
      const [, number, action = ''] = /"r":(\d+),"a":"(\w+)"/.exec(String(message)) ?? [];
      const isLost = { connection: number, read: action === 'g', write: action === 'm', answer: false };
      if (planned?.loss === 'answer' && action === 'm') awaited = number;
      const end = planned && isLost[planned.loss] ? planned : undefined;
      // It breaks off once, however many requests were on their way.
      pass(() => (end ? void (end === planned && cut()) : far.send(message)));
    });
    far.onMessage((message) => {
      const end = awaited && String(message).includes(`"r":${awaited},`) ? planned : undefined;
      pass(() => (end ? void (end === planned && cut()) : near.send(message)));
    });
  });
  return line;
}
