import { once } from 'node:events';
import { createServer, request } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocket, WebSocketServer } from 'ws';

/** A read that does not arrive, a write that does not arrive, or the answer to a write that did. */
export type Loss = 'read' | 'write' | 'answer';

/** Stands between a device and the server. */
export async function openLine(target: string) {
  let planned: { loss: Loss; tell(): void } | undefined;
  const sockets = new WebSocketServer({ noServer: true });
  const proxy = createServer((asked, answer) => {
    const { method, headers } = asked;
    const passed = request(`${target}${asked.url}`, { method, headers }, (reply) => {
      reply.pipe(answer.writeHead(reply.statusCode ?? 500, reply.headers));
    });
    asked.pipe(passed.on('error', () => answer.destroy()));
  });
  // On a busy machine a sign-in could set out on an idle connection just as that is closed.
  proxy.keepAliveTimeout = 0;
  proxy.on('upgrade', (asked, socket, head) =>
    sockets.handleUpgrade(asked, socket, head, (near) => {
      const far = new WebSocket(`${target.replace('http', 'ws')}${asked.url}`, {
        headers: { host: asked.headers.host },
      });
      let dead: { request?: string; tell(): void } | undefined;
      near.on('message', (data) => {
        if (dead) return;
        const [, number, action] = /"r":(\d+),"a":"(\w)"/.exec(String(data)) ?? [];
        if (planned && action === (planned.loss === 'read' ? 'g' : 'm')) {
          dead = { request: number, tell: planned.tell };
          if (planned.loss !== 'answer') return dead.tell();
        }
        far.send(String(data));
      });
      far.on('message', (data) => {
        if (!dead) near.send(String(data));
        else if (String(data).includes(`"r":${dead.request},`)) dead.tell();
      });
      near.on('close', () => far.terminate()).on('error', () => {});
      far.on('close', () => near.terminate()).on('error', () => {});
    }),
  );
  await once(proxy.listen(0, '127.0.0.1'), 'listening');
  return {
    url: `http://127.0.0.1:${(proxy.address() as AddressInfo).port}`,
    /** Resolves when it has happened; the connection is dead from then on. */
    lose: (loss: Loss) => new Promise<void>((tell) => (planned = { loss, tell })),
    mend: () => (planned = undefined),
    close() {
      for (const socket of sockets.clients) socket.terminate();
      proxy.close().closeAllConnections();
    },
  };
}
