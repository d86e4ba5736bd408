import { extractError } from '@/domain/utils/errors';
import { t } from '@/i18n';
import { authentication } from '../firebase/auth';

export const ADDRESS_UNPROVEN = 'email-not-verified';

/**
 * What to say when the server has done nothing, because the user has not proven their own address yet: that they are mailed
 * the link for it, what is `undone`, and the `button` that does it then. Nothing after other failures.
 */
export function askedForProof(
  error: unknown,
  undone: 'report' | 'invoice' | 'joining',
  button: string,
): { title: string; message: string } | undefined {
  if (extractError(error) !== ADDRESS_UNPROVEN) return undefined;
  const email = authentication().currentUser?.email ?? '';
  const sent = t('email_verification:link_sent_to_email', { email });
  const next = t('email_verification:verify_then_press', { button });
  return {
    title: t('email_verification:verify_your_email'),
    message: `${t(`email_verification:${undone}_undone`)} ${next}\n\n${sent}`,
  };
}
