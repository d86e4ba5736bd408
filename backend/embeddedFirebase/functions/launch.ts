import { fork } from 'node:child_process';
import { createRequire } from 'node:module';
import { totalmem } from 'node:os';
import { fileURLToPath, pathToFileURL } from 'node:url';
import type { NoteConnection } from '../callers/machine';
import { HttpError, isRecord } from '../http';
import { type Runner, serveFunctions } from './runner';

export interface Launched {
  ready: Promise<Runner>;
  ended: Promise<void>;
  end(): void;
}

/**
 * The process for what people wait for, the one for events, and those for whoever holds up others: there, calls may end theirs
 * again and again, and no event may be blamed for that.
 */
export type Place = 'calls' | 'events' | 'slowCalls' | 'slowEvents';

/** `onHeld` hears for whom a function has held its thread for a second; after `patience` seconds its process ends. */
export type Launch = (place: Place, patience: number, onHeld: (who: string) => void) => Launched;

/** Runs functions in this process: for tests, and for what fills the data. */
export function launchHere(load: () => Promise<Readonly<Record<string, unknown>>>, project: string): Launch {
  let runner: Promise<Runner> | undefined;
  return () => {
    runner ??= load().then((module) => serveFunctions(module, project));
    return { ready: runner, ended: new Promise(() => {}), end() {} };
  };
}

/** In megabytes. */
const ofMachine = Math.min(totalmem(), process.constrainedMemory() || Infinity) / 1024 / 1024;
/** For each process: the largest report takes some hundred. A small machine has to hold several beside the server. */
const MEMORY = Math.round(Math.min(1024, ofMachine / 5));

const TSX = pathToFileURL(createRequire(import.meta.url).resolve('tsx')).href;

/** Runs them in a process of its own: whatever they do to it, the server goes on. */
export function launchApart(module: URL, project: string, noteConnection: NoteConnection, memory = MEMORY): Launch {
  return (place, patience, onHeld) => {
    const words = [module.href, project, place, patience, memory].map(String);
    const child = fork(fileURLToPath(new URL('apart.ts', import.meta.url)), words, {
      // Here it also outdoes what NODE_OPTIONS gives to the server.
      execArgv: ['--import', TSX, `--max-old-space-size=${memory}`],
    });
    const connections = new Set<string>();
    let isWanted = true;
    const end = () => {
      isWanted = false;
      child.kill('SIGKILL');
    };
    process.once('exit', end);

    const ended = new Promise<void>((resolve) => {
      const finish = (reason: unknown) => {
        process.off('exit', end);
        for (const ends of connections) noteConnection(ends, false);
        if (isWanted) console.error(`The process for functions (${place}) ended:`, reason);
        resolve();
      };
      // A process that cannot be started only has an error.
      child.on('exit', (code, signal) => finish(signal ?? code)).on('error', finish);
    });
    const ready = new Promise<Runner>((resolve, reject) => {
      void ended.then(() => reject(new HttpError(503, 'UNAVAILABLE', 'The functions could not be started.')));
      child.on('message', (news) => {
        if (!isRecord(news)) return;
        const { runner, ends, isOpen, holder } = news;
        if (typeof ends === 'string') {
          if (isOpen) connections.add(ends);
          else connections.delete(ends);
          noteConnection(ends, isOpen === true);
        } else if (typeof holder === 'string') onHeld(decodeURIComponent(holder));
        else if (runner) resolve(runner as Runner);
      });
    });
    return { ready, ended, end };
  };
}
