import type { WebSocket } from 'ws';
import { weigh } from '../callers/shape';
import type { Share } from '../callers/shares';

/** The messages of one client, which are worked on in order, when it is its turn and as fast as it reads the answers. */
export interface Inbox {
  add(text: string): void;
  /** To be told of every frame that was read. */
  took(bytes: number): void;
  /** To be told when an answer has left. */
  proceed(): void;
  /** The length of what waits. */
  held(): number;
}

/** In bytes, either way. */
const BACKLOG = 1024 * 1024;
/** Read in one turn of the event loop. */
const GULP = 128 * 1024;
/** What a waiting message costs beside its text. */
const OVERHEAD = 100;

type Line = Pick<WebSocket, 'bufferedAmount' | 'isPaused' | 'pause' | 'resume'>;

export function createInbox(socket: Line, share: Share, receive: (text: string) => void): Inbox {
  const texts: string[] = [];
  let held = 0;
  let taken = 0;
  let isWaiting = false;

  const isDeaf = () => share.caller !== 'admin' && socket.bufferedAmount > BACKLOG;

  function proceed(): void {
    while (!isWaiting && !isDeaf()) {
      const text = texts.shift();
      if (text === undefined) break;
      let isLate = false;
      isWaiting = true;
      share.inTurn(weigh(text), () => {
        held -= text.length + OVERHEAD;
        if (!share.isOver) receive(text);
        isWaiting = false;
        if (isLate) proceed();
      });
      isLate = true;
    }
    if (held > BACKLOG || taken > GULP) socket.pause();
    else if (socket.isPaused) socket.resume();
  }

  return {
    proceed,
    held: () => held,
    took(bytes) {
      taken += bytes;
      if (taken <= GULP || taken - bytes > GULP) return;
      socket.pause();
      setImmediate(() => {
        taken = 0;
        proceed();
      });
    },
    add(text) {
      texts.push(text);
      held += text.length + OVERHEAD;
      proceed();
    },
  };
}
