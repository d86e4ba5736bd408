import { extractError } from '@/domain/utils/errors';
import { t } from '@/i18n';
import { authentication } from '../firebase/auth';

export const ADDRESS_UNPROVEN = 'email-not-verified';

/**
 * What to say when the server mails people outside the company nothing, because the user has not proven their own address
 * yet. It has mailed them the link for it. Nothing after other failures.
 */
export function askedForProof(error: unknown): { title: string; message: string } | undefined {
  if (extractError(error) !== ADDRESS_UNPROVEN) return undefined;
  const email = authentication().currentUser?.email ?? '';
  return {
    title: t('email_verification:verify_your_email'),
    message: t('email_verification:link_sent_to_email', { email }),
  };
}
