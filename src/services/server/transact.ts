import { FirebaseError } from 'firebase/app';
import { runTransaction, type Transaction } from 'firebase/firestore';
import { pause } from '@/domain/utils/pause';
import { whileOpen } from '@/services/firebase/firestore';

const ATTEMPTS = 8;
const CONFLICTS = ['aborted', 'failed-precondition', 'already-exists'];

/** A transaction that starts again within moments when another writer came first. The SDK would wait a second or more. */
export async function transact<Result>(work: (transaction: Transaction) => Promise<Result>): Promise<Result> {
  for (let attempt = 1; ; attempt++) {
    try {
      return await whileOpen((opened) => runTransaction(opened, work, { maxAttempts: 1 }));
    } catch (error) {
      if (attempt === ATTEMPTS || !CONFLICTS.includes(codeOf(error))) throw error;
      await pause(Math.random() * 40 * attempt);
    }
  }
}

/** The server has said no, and would say so again. */
export const isRefusal = (error: unknown): boolean =>
  ['', 'permission-denied', 'invalid-argument', 'not-found'].includes(codeOf(error));

const codeOf = (error: unknown): string => (error instanceof FirebaseError ? error.code : '');
