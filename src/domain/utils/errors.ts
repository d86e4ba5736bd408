import type { Translate } from '../platform/translate';
import { isContainer } from './collections';

/** Turns whatever was thrown into a code or message; what the server has refused gives the code of its reply. */
export function extractError(error: unknown, fallback = 'default_error'): string {
  if (typeof error === 'string') return error;
  const code = field(field(error, 'details'), 'code') ?? field(field(field(error, 'response'), 'data'), 'code');
  if (code) return String(code);
  if (error instanceof Error) return error.message;
  const message = field(error, 'message');
  return message ? String(message) : fallback;
}

export function errorHasCode(error: unknown): error is { code: unknown } {
  return isContainer(error) && 'code' in error;
}

/** Somebody else has deleted what was to be changed. */
export const isDeletedMeanwhile = (error: unknown): boolean =>
  /^(record-deleted|\w+-not-found)$/.test(extractError(error));

/** A save that began without a connection has sent nothing. */
export const isOffline = (error: unknown): boolean => extractError(error) === 'offline';

/** The user has stopped an upload. */
export const isStopped = (error: unknown): boolean => errorHasCode(error) && error.code === 'storage/canceled';

/** The rules have turned a request down. Each database spells it its own way, a refused read only in its message. */
export const isPermissionDenied = (error: unknown): boolean =>
  /permission.denied/i.test(`${field(error, 'code')} ${extractError(error)}`);

/** The server has no room for a write, however small it is. */
export const isServerFull = (error: unknown): boolean => errorHasCode(error) && error.code === 'TOO_BIG';

/** The database's rules have turned a write down. */
export const isRefusedWrite = (error: unknown): boolean => errorHasCode(error) && error.code === 'PERMISSION_DENIED';

const FIREBASE_MESSAGES = {
  'auth/user-not-found': 'translation:auth_user_not_found',
  'auth/wrong-password': 'translation:auth_wrong_password',
  'auth/invalid-email': 'translation:auth_invalid_email',
  'auth/weak-password': 'translation:auth_weak_password',
  'auth/email-already-in-use': 'translation:auth_email_already_in_use',
  'auth/email-already-exists': 'translation:auth_email_already_exists',
  'auth/requires-recent-login': 'translation:auth_requires-recent-login',
  'auth/too-many-requests': 'translation:auth_too_many_requests',
  'auth/network-request-failed': 'translation:auth_network-request-failed',
  'auth/expired-action-code': 'translation:auth_expired_action_code',
  'auth/invalid-action-code': 'translation:auth_invalid_action_code',
  'auth/user-disabled': 'translation:auth_user_disabled',
  'auth/no-current-user': 'translation:auth_no_current_user',
} as const;

type FirebaseCode = keyof typeof FIREBASE_MESSAGES;

export function firebaseErrorToMessage(
  error: unknown,
  t: Translate<(typeof FIREBASE_MESSAGES)[FirebaseCode] | 'errors:common_message'>,
): string {
  const code = field(error, 'code');
  return t(isFirebaseCode(code) ? FIREBASE_MESSAGES[code] : 'errors:common_message');
}

function isFirebaseCode(code: unknown): code is FirebaseCode {
  return typeof code === 'string' && Object.hasOwn(FIREBASE_MESSAGES, code);
}

function field(value: unknown, name: string): unknown {
  return isContainer(value) ? Reflect.get(value, name) : undefined;
}
