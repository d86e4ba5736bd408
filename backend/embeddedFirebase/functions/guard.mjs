// A thread of its own beside the functions. Once one of them has held theirs for a second, it breaks in and has it tell for
// whom it runs. It ends the process when that goes on, when it takes too much memory, and when the server is gone.
import { Session } from 'node:inspector';
import { parentPort, workerData } from 'node:worker_threads';

const { beats, server, patience, memory } = workerData;
/** In milliseconds. */
const CHECK = 250;
const MEGABYTE = 1024 * 1024;

function askHolder() {
  const session = new Session();
  session.connectToMainThread();
  session.on('Debugger.paused', () => {
    // A process with an open session does not end by itself.
    session.post('Runtime.evaluate', { expression: 'tellHolder()' }, () => session.disconnect());
  });
  session.post('Debugger.enable');
  session.post('Debugger.pause');
}

let last = 0;
let missed = 0;
setInterval(() => {
  const now = Atomics.load(beats, 0);
  missed = now === last ? missed + 1 : 0;
  last = now;
  if (missed * CHECK === 1000) askHolder();
  const isHeld = missed * CHECK > patience * 1000;
  // Node's own limit leaves out what lies in buffers.
  const isFull = process.memoryUsage.rss() > 2 * memory * MEGABYTE;
  if (isHeld || isFull || process.ppid !== server) process.kill(process.pid, 'SIGKILL');
}, CHECK);
parentPort.postMessage('ready');
