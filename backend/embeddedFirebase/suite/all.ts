import { authSuite } from './auth.suite';
import { firestoreSuite } from './firestore.suite';
import { functionsSuite } from './functions.suite';
import { realtimeSuite } from './realtime.suite';
import { storageSuite } from './storage.suite';
import type { Case, Suite } from './types';

export const suites: Suite = (connect, server): readonly Case[] =>
  [authSuite, storageSuite, functionsSuite, realtimeSuite, firestoreSuite].flatMap((suite) => suite(connect, server));
