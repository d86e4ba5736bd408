import { reload } from 'firebase/auth';
import { authentication } from '@/services/firebase/auth';
import { callFunction } from '@/services/firebase/functions';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';

interface LinkRequest {
  email: string;
  newEmail?: string;
  action: 'reset-password' | 'verify-email' | 'verify-change-email';
}

export function resetPassword(email: string): Promise<void> {
  return createEmailLink({ email, action: 'reset-password' });
}

/** Verifies the user's address, or a new one that then replaces it. Fails with "missing-user" when nobody is signed in. */
export async function verifyEmail(newEmail: string): Promise<void> {
  const { currentUser } = authentication();
  if (currentUser) await reload(currentUser);
  const email = currentUser?.email;
  if (!email) throw 'missing-user';
  await createEmailLink({ email, newEmail, action: newEmail === email ? 'verify-email' : 'verify-change-email' });
}

/** Takes over what changed outside this device, such as a verified address. */
export function reloadUser(): AppThunk<Promise<void>> {
  return async (dispatch) => {
    const { currentUser } = authentication();
    if (!currentUser) return;
    await reload(currentUser);
    const { uid: id, email, emailVerified } = currentUser;
    dispatch({ type: ActionTypes.UPDATE_ACTIVE_USER, update: { id, email, emailVerified } });
  };
}

/** The server puts the code that tells failures apart into their details. */
async function createEmailLink(request: LinkRequest): Promise<void> {
  try {
    await withTimeLimit(callFunction('createEmailLink', request));
  } catch (error) {
    throw (error instanceof Error && 'details' in error && error.details) || error;
  }
}
