import { type CallableRequest, type FunctionsErrorCode, HttpsError } from 'firebase-functions/https';
import type { UserRecord } from 'firebase-admin/auth';
import { readSettings } from '../../settings';
import { accounts, isFailure } from './firebase';

/** The app tells refusals apart by the code in their details; older ones read the message. */
export const refusal = (reason: string, code: FunctionsErrorCode = 'failed-precondition') =>
  new HttpsError(code, reason, { code: reason });

export function callerId({ auth }: Pick<CallableRequest, 'auth'>): string {
  if (!auth) throw refusal('unauthenticated', 'unauthenticated');
  return auth.uid;
}

/** The account as it is now: a token may name an older address, or one that is gone. */
export async function callerAccount(request: Pick<CallableRequest, 'auth'>): Promise<UserRecord> {
  const uid = callerId(request);
  try {
    return await accounts.getUser(uid);
  } catch (error) {
    if (isFailure(error, 'auth/user-not-found')) throw refusal('unauthenticated', 'unauthenticated');
    throw error;
  }
}

export const isDeveloper = (uid: string) => readSettings().DEVELOPER_IDS.includes(uid);

/** The texts of an argument by name, "" for what is missing. */
export function textsIn<Name extends string>(data: unknown, ...names: Name[]): Record<Name, string>;
export function textsIn(data: unknown, ...names: string[]): Record<string, string> {
  const fields = new Map<string, unknown>(typeof data === 'object' && data !== null ? Object.entries(data) : []);
  return Object.fromEntries(
    names.map((name) => {
      const value = fields.get(name);
      return [name, typeof value === 'string' ? value.trim() : ''];
    }),
  );
}

/** Whether a text that came from outside names one record, and cannot lead to another place in a path. */
export const isKey = (text: string) => /^(?!__)[\w-]{1,128}$/.test(text);
