import { applyActionCode, type Auth, checkActionCode, verifyPasswordResetCode } from 'firebase/auth';
import { VerificationModes } from '@/domain/constants';
import { authentication } from '@/services/firebase/auth';

/**
 * Does what the link in an e-mail promised; one for a new password is only checked, as the password is still missing.
 * Resolves to the address that the link restored or sets the password for.
 */
export async function followLink(mode: VerificationModes, code: string): Promise<string> {
  const auth = authentication();
  if (mode === VerificationModes.RESET_PASSWORD) return required(await verifyPasswordResetCode(auth, code));
  if (mode !== VerificationModes.RECOVER_EMAIL) {
    await applyActionCode(auth, code);
    if (mode === VerificationModes.VERIFY_EMAIL) tellOtherTabs(auth).catch(() => {});
    return '';
  }
  // Once applied, the code tells nothing more.
  const email = required((await checkActionCode(auth, code)).data.email);
  await applyActionCode(auth, code);
  return email;
}

/** They share the stored user, but their listeners hear of a change only with a new token. */
async function tellOtherTabs({ currentUser }: Auth): Promise<void> {
  await currentUser?.reload();
  await currentUser?.getIdToken(true);
}

function required(address: string | null | undefined): string {
  if (!address) throw new Error('missing-email');
  return address;
}
