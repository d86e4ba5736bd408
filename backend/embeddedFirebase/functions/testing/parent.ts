// A process for launch.test.ts to kill: node --import tsx parent.ts file
import { launchApart } from '../launch';
import { createWorkers } from '../workers';

const workers = createWorkers(launchApart(new URL('deadly.ts', import.meta.url), 'ovanto', () => {}));
await workers.start();
await workers.send({ who: 'mallory', name: 'spin', body: JSON.stringify(process.argv[2]) }, 'events');
