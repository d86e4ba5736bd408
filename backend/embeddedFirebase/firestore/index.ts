import { readFileSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import type { EventSink, FirestoreRules, ReadDocument, Store, Verify } from '../contracts';
import { parseJson } from '../http';
import { createEngine } from './engine';
import { startGrpc } from './protocols/grpc';
import { answerRest } from './protocols/rest';
import { createService } from './protocols/service';
import { createWebChannel } from './protocols/webChannel';
import { parseIndexFile } from './queries/indexes';

export interface FirestoreOptions {
  store: Store;
  rules: FirestoreRules;
  events: EventSink;
  verify: Verify;
  project: string;
}

export interface Firestore {
  /** Answers the request if it is one for this database. */
  handle(request: IncomingMessage, response: ServerResponse, url: URL): Promise<boolean>;
  /** Opens the port for server code, of this machine only, and answers its number; 0 picks a free one. */
  startGrpc(port: number): Promise<number>;
  read: ReadDocument;
  stop(): Promise<void>;
  /** How many documents and queries clients are listening to. */
  openTargets(): number;
  /** Composite indexes that the queries so far would need on Firebase and that the index file lacks. */
  missingIndexes(): readonly string[];
}

const indexFile = new URL('../../rules/firestore.indexes.json', import.meta.url);

export function createFirestore({ verify, ...options }: FirestoreOptions): Firestore {
  const engine = createEngine({ ...options, indexes: parseIndexFile(parseJson(readFileSync(indexFile, 'utf8'))) });
  const service = createService(engine, verify);
  const channels = createWebChannel(service);
  let grpc: Awaited<ReturnType<typeof startGrpc>> | undefined;

  return {
    async handle(request, response, url) {
      if (!channels.answers(url)) return answerRest(service, request, response, url);
      await channels.handle(request, response, url);
      return true;
    },
    async startGrpc(port) {
      grpc = await startGrpc(service, port);
      return grpc.port;
    },
    read: engine.documents.get,
    async stop() {
      channels.close();
      await grpc?.stop();
      await engine.flushed();
    },
    openTargets: engine.live.count,
    missingIndexes: () => [...engine.missingIndexes],
  };
}
