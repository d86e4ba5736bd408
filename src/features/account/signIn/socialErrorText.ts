import { firebaseErrorToMessage } from '@/domain/utils/errors';
import type { Lookup } from '@/i18n';

/** What to tell of a failed sign-in with Apple or Google; nothing when the person just closed the provider's dialog. */
export function socialErrorText(error: string, t: Lookup): string | undefined {
  if (/cancel|closed-by-user/i.test(error)) return undefined;
  return firebaseErrorToMessage({ code: error.match(/\bauth\/[\w-]+/)?.[0] }, t);
}
