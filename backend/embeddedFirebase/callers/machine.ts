import { subscribe, unsubscribe } from 'node:diagnostics_channel';
import type { IncomingHttpHeaders, IncomingMessage } from 'node:http';
import { BlockList, isIP, isIPv6, Socket } from 'node:net';
import { networkOf } from '@/domain/platform/networks';
import type { Peer } from '../contracts';

const LOOPBACK = /^((::ffff:)?127(\.\d{1,3}){3}|\[?::1]?|([\w-]+\.)?localhost)$/;

export const isLoopback = (address: string | undefined) => LOOPBACK.test(address ?? '');

const FORWARDED = /^(forwarded|via|x-forwarded-.*|x-real-ip|.*-(client|connecting)-ip)$/;

/** Whether the caller sits at this machine. A proxy does too, and shows by its headers or by an old protocol. */
export function isAtThisMachine({ socket, headers, httpVersion }: IncomingMessage): boolean {
  const isForwarded = httpVersion === '1.0' || Object.keys(headers).some((name) => FORWARDED.test(name));
  return !isForwarded && isLoopback(socket.remoteAddress) && isLoopback(headers.host?.replace(/:\d+$/, ''));
}

let proxies = new BlockList();

/** Proxies on other machines whose word counts for who calls: addresses, or ranges as 10.0.0.0/8. */
export function trustProxies(ranges: readonly string[]): void {
  proxies = new BlockList();
  for (const range of ranges) {
    const [address = '', length] = range.split('/');
    const family = isIPv6(address) ? 'ipv6' : 'ipv4';
    proxies.addSubnet(address, Number(length ?? (family === 'ipv6' ? 128 : 32)), family);
  }
}

/** A proxy on this machine needs no setting. */
export const isProxy = (address = '') =>
  isLoopback(address) || (isIP(address) > 0 && proxies.check(address, isIPv6(address) ? 'ipv6' : 'ipv4'));

interface Received {
  socket: Pick<Socket, 'remoteAddress'>;
  headers: IncomingHttpHeaders;
}

/** For limits: who calls, through proxies too. Nothing for this machine itself. */
export function clientAddress({ socket, headers }: Received): string | undefined {
  // Each proxy adds whom it has heard, and only what a trusted one has added is true.
  const forwarded = headers['x-forwarded-for']?.toString().split(',') ?? [];
  const hops = [...forwarded.map((hop) => hop.trim()), socket.remoteAddress];
  const address = hops.findLast((hop) => !isProxy(hop)) ?? hops[0];
  return isLoopback(address) ? undefined : networkOf(address ?? '');
}

export interface OwnConnections {
  /** Whether this very process holds the other end. */
  has(peer: Peer): boolean;
  stop(): void;
}

/**
 * The libraries of the server's own code show a key that everybody knows, and any process can reach a local port. What no
 * other process can have is the other end of a connection that this one has opened.
 */
export function watchOwnConnections(): OwnConnections {
  const open = new Set<string>();
  const note = (message: unknown) => {
    const socket = message instanceof Object && 'socket' in message ? message.socket : undefined;
    if (!(socket instanceof Socket)) return;
    socket.prependOnceListener('connect', () => {
      const ends = `${socket.localAddress} ${socket.localPort} ${socket.remotePort}`;
      open.add(ends);
      socket.once('close', () => open.delete(ends));
    });
  };
  subscribe('net.client.socket', note);
  return {
    has: ({ remoteAddress, remotePort, localPort }) => open.has(`${remoteAddress} ${remotePort} ${localPort}`),
    stop: () => void unsubscribe('net.client.socket', note),
  };
}
