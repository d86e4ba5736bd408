import type { Caller } from '../../contracts';
import type { Engine } from '../engine';
import { publicError } from '../errors';
import { timeText } from '../values/times';
import type { Session, Stream } from './stream';

/**
 * Commits what arrives and answers in order. After an error the stream is over and further writes are ignored, also
 * those already received: the client sends them again on its next stream.
 */
export function openWriteStream(engine: Engine, stream: Stream, caller: Caller, idleLimit?: number): Session {
  let opened = false;
  let over = false;
  let unanswered = 0;
  let idle: NodeJS.Timeout | undefined;
  let answers = Promise.resolve();

  function answer(content: object): void {
    unanswered++;
    const flushed = engine.flushed();
    answers = answers
      .then(() => flushed)
      .then(() => {
        stream.send({ streamToken: token, ...content });
        unanswered--;
        if (unanswered === 0) rest();
      })
      .catch(fail);
  }

  function fail(error: unknown): void {
    over = true;
    stream.fail(publicError(error));
  }

  function rest(): void {
    clearTimeout(idle);
    if (idleLimit !== undefined && !over) idle = setTimeout(() => stream.close(), idleLimit);
  }

  return {
    receive({ writes }) {
      if (over) return;
      clearTimeout(idle);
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
    end() {
      over = true;
      clearTimeout(idle);
    },
  };
}

/** Clients send it back; nothing depends on it. */
const token = Buffer.from('ovanto').toString('base64');
