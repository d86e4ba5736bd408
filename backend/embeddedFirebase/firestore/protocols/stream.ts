import type { Share } from '../../callers/shares';
import type { Peer } from '../../contracts';
import type { HttpError } from '../../http';
import type { Message } from '../wire';

/** The server's end of a stream, whatever carries it. */
export interface Stream {
  send(message: Message): void;
  /** Ends the stream with an error. */
  fail(error: HttpError): void;
  /** Ends it so that the client opens a new one. */
  close(): void;
}

/** What answers the client's messages. */
export interface Session {
  receive(message: Message): void;
  /** What it keeps of the client's messages, in bytes. */
  readonly held: number;
  /** The stream has ended, by either side. */
  end(): void;
}

export interface StreamRequest {
  /** Listen or Write. */
  method: string;
  authorization: string | undefined;
  socket: Peer;
  /** What the stream takes of this process, where strangers can open one. */
  share?: Share;
}
