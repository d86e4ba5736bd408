import { extractError, firebaseErrorToMessage } from '@/domain/utils/errors';
import { t, type TextKey } from '@/i18n';

/** What a dialog says when the authentication service has refused something. */
export const authFailure = (title: TextKey) => (error: unknown) => ({
  title: t(title),
  message: firebaseErrorToMessage(error, t),
});

/** The same for Apple and Google: nothing when the person has just closed the provider's dialog. */
export const providerFailure = (title: TextKey) => (error: unknown) =>
  /cancel|closed-by-user/i.test(extractError(error)) ? undefined : authFailure(title)(error);
