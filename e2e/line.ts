import type { Page } from 'playwright-core';

/** Routes a page's connection to the database, before the page is loaded. Returns what cuts it for good. */
export async function tapLine(page: Page): Promise<() => Promise<void>> {
  const sockets: { close: () => Promise<void> }[] = [];
  let online = true;
  await page.routeWebSocket(/./, (socket) =>
    online ? void sockets.push(socket, socket.connectToServer()) : socket.close(),
  );
  return async () => {
    online = false;
    await Promise.all(sockets.map((socket) => socket.close()));
  };
}
