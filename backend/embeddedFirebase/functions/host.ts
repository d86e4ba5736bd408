import type { EventSink, FunctionsHost, InternalAddresses, Store, Verify } from '../contracts';
import { concerns, toCloudEvent } from './cloudEvents';
import { createEndpoints, type Endpoints } from './endpoints';
import { type Exports, readExports, type Trigger } from './exports';
import { answerMaps } from './maps';
import { createQueue } from './queue';
import { readRewrites } from './rewrites';
import { startTimetable } from './timetable';

export interface FunctionsOptions {
  store: Store;
  project: string;
  verify: Verify;
  /** Imports the functions. It runs once the environment tells firebase-admin where the services are. */
  load(): Promise<Readonly<Record<string, unknown>>>;
  /** The text of firebase.json, which sends some addresses to functions. */
  firebaseJson: string;
  /** In milliseconds, before an event comes again to a function that failed. */
  firstPause?: number;
}

/** Runs functions that are written for the cloud inside this process. */
export function createFunctionsHost(options: FunctionsOptions): FunctionsHost & { idle(): Promise<void> } {
  const { store, project, verify } = options;
  const triggers = new Map<string, Trigger>();
  /** Those that wait for the same records. A write may have thousands of events. */
  const waiting = new Map<string, Trigger[]>();
  const databasePatterns: (readonly string[])[] = [];
  const documentPatterns: (readonly string[])[] = [];
  let endpoints: Endpoints | undefined;
  let stopTimetable = () => {};

  const queue = createQueue({
    store,
    firstPause: options.firstPause,
    isUrgent: (name) => triggers.get(name)?.isUrgent ?? false,
    async deliver(name, id, event) {
      const trigger = triggers.get(name);
      // A function that is gone since the event was stored has nothing to say to it any more.
      if (trigger) await trigger.run(toCloudEvent(event, trigger, id, project));
    },
  });

  const events: EventSink = {
    databasePatterns,
    documentPatterns,
    add(event) {
      for (const trigger of waiting.get(recordsOf(event)) ?? []) {
        if (concerns(trigger, event)) queue.add(trigger.name, event);
      }
    },
  };

  function register(exports: Exports): void {
    for (const trigger of exports.triggers) {
      triggers.set(trigger.name, trigger);
      const known = waiting.get(recordsOf(trigger));
      if (known) known.push(trigger);
      else {
        waiting.set(recordsOf(trigger), [trigger]);
        (trigger.source === 'database' ? databasePatterns : documentPatterns).push(trigger.pattern);
      }
    }
  }

  return {
    events,
    idle: queue.idle,
    async start(addresses) {
      Object.assign(process.env, environment(project, addresses));
      const exports = readExports(await options.load());
      register(exports);
      endpoints = createEndpoints(exports, project, readRewrites(options.firebaseJson), verify);
      queue.start();
      stopTimetable = startTimetable(store, exports.schedules);
    },
    async handle(request, response, url) {
      return answerMaps(response, url) || ((await endpoints?.(request, response, url)) ?? false);
    },
    async stop() {
      stopTimetable();
      await queue.stop();
    },
  };
}

const recordsOf = ({ source, pattern }: Pick<Trigger, 'source' | 'pattern'>) => `${source}/${pattern.join('/')}`;

/** Where firebase-admin and firebase-functions look for their services. */
function environment(project: string, { http, firestore }: InternalAddresses): Record<string, string> {
  return {
    GCLOUD_PROJECT: project,
    FIREBASE_CONFIG: JSON.stringify({
      projectId: project,
      databaseURL: `http://${http}?ns=${project}`,
      storageBucket: `${project}.appspot.com`,
    }),
    FIREBASE_AUTH_EMULATOR_HOST: http,
    FIREBASE_DATABASE_EMULATOR_HOST: http,
    FIREBASE_STORAGE_EMULATOR_HOST: http,
    STORAGE_EMULATOR_HOST: `http://${http}`,
    FIRESTORE_EMULATOR_HOST: firestore,
    // Takes the e-mails and pushes that are not to leave this machine.
    LOCAL_OUTBOX: `http://${http}/outbox`,
    // Else Google's libraries look for a cloud around them.
    METADATA_SERVER_DETECTION: 'none',
  };
}
