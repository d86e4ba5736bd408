import type { Caller } from '../../contracts';
import type { Engine } from '../engine';
import { publicError } from '../errors';
import { timeText } from '../values/times';
import type { Session, Stream } from './stream';

/**
 * Commits what arrives and answers in order. After an error the stream is over and further writes are ignored, also
 * those already received: the client sends them again on its next stream. It also ends a stream that it needs no more.
 */
export function openWriteStream(engine: Engine, stream: Stream, caller: Caller): Session {
  let opened = false;
  let over = false;
  let answers = Promise.resolve();

  function answer(content: object): void {
    const flushed = engine.flushed();
    answers = answers
      .then(() => flushed)
      .then(() => stream.send({ streamToken: token, ...content }))
      .catch(fail);
  }

  function fail(error: unknown): void {
    over = true;
    stream.fail(publicError(error));
  }

  return {
    receive({ writes }) {
      if (over) return;
      if (!opened) {
        opened = true;
        answer({ streamId: '1' });
        return;
      }
      try {
        const nothing = !Array.isArray(writes) || writes.length === 0;
        answer(
          nothing
            ? { commitTime: timeText(engine.documents.version), writeResults: [] }
            : engine.commit(writes, caller),
        );
      } catch (error) {
        const failure = publicError(error);
        over = true;
        answers = answers.then(() => stream.fail(failure));
      }
    },
    held: 0,
    end: () => void (over = true),
  };
}

/** Clients send it back; nothing depends on it. */
const token = Buffer.from('ovanto').toString('base64');
