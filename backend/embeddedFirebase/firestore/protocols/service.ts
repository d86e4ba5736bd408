import type { Caller, Verify } from '../../contracts';
import { HttpError } from '../../http';
import type { Engine } from '../engine';
import { type Call, createCall } from './calls';
import { openListenStream } from './listenStream';
import type { Session, Stream, StreamRequest } from './stream';
import { openWriteStream } from './writeStream';

/** What clients may ask for, by whichever way they reach the database. */
export interface Service {
  open(request: StreamRequest, stream: Stream): Session;
  call: Call;
  /** Throws when the request shows a token that does not count. */
  callerOf(request: Pick<StreamRequest, 'authorization' | 'socket'>): Caller;
}

export function createService(engine: Engine, verify: Verify): Service {
  const callerOf: Service['callerOf'] = ({ authorization, socket }) => {
    if (!authorization) return null;
    const caller = verify(authorization.replace(/^Bearer /i, ''), socket);
    // Told so, the SDK fetches a new token and tries again; taken for nobody, it would lose its listeners.
    if (!caller) throw new HttpError(401, 'UNAUTHENTICATED', 'The token is not valid.');
    return caller;
  };

  return {
    call: createCall(engine),
    callerOf,
    open(request, stream) {
      const caller = callerOf(request);
      request.share?.belongsTo(caller);
      const session =
        request.method === 'Listen'
          ? openListenStream(engine, stream, caller, request.share)
          : openWriteStream(engine, stream, caller);
      return untilExpiry(session, stream, caller);
    },
  };
}

/** A stream ends with its token. The SDK opens the next one with a fresh token, and its rights are judged anew. */
function untilExpiry(session: Session, stream: Stream, caller: Caller): Session {
  if (!caller || caller === 'admin') return session;
  const timer = setTimeout(() => stream.close(), caller.exp * 1000 - Date.now()).unref();
  return {
    receive: session.receive,
    get held() {
      return session.held;
    },
    end() {
      clearTimeout(timer);
      session.end();
    },
  };
}
