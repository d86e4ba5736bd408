import type { FirebaseApp } from 'firebase/app';
import type { Auth } from 'firebase/auth';
import type { Database } from 'firebase/database';
import type { Firestore } from 'firebase/firestore';
import type { Functions } from 'firebase/functions';
import type { FirebaseStorage } from 'firebase/storage';

/** An own instance of the official SDK, signed in as a new person of its own. */
export interface Client {
  app: FirebaseApp;
  auth: Auth;
  database: Database;
  firestore: Firestore;
  storage: FirebaseStorage;
  functions: Functions;
  uid: string;
  email: string;
  password: string;
  close(): Promise<void>;
}

/** What a case may do to the server from outside; in a browser the page asks the test for it. */
export interface Server {
  /** Stops the server, waits a moment and starts it again on the same data and ports. */
  restart(): Promise<void>;
  /** The code in the newest e-mail of this kind to this address. */
  mailedCode(kind: string, email: string): Promise<string>;
}

/** A case fails by throwing. All cases of all suites run one after another on one server, with the rules in rules.ts. */
export type Case = readonly [name: string, run: () => Promise<void>];
export type Suite = (connect: () => Promise<Client>, server: Server) => readonly Case[];
