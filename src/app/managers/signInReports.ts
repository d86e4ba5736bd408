import type { SignedInUser } from '@/store/actions/account';
import { ActionTypes } from '@/store/actionTypes';
import { clearCompanyRecords } from '@/store/companySwitch';
import type { AppDispatch, AppThunk } from '@/store/dispatch';

/** What the authentication service tells of a user. */
export interface ReportedUser {
  uid: string;
  email: string | null;
  emailVerified: boolean;
}

/** Passes on who is signed in, once for each real change. `onUser` hears of everybody who comes or changes. */
export function createSignInReports(dispatch: AppDispatch, onUser: (user: SignedInUser) => void) {
  let last: SignedInUser | null | undefined;
  return (reported: ReportedUser | null): void => {
    if (!reported) {
      if (last !== null) dispatch(signOut());
      last = null;
      return;
    }
    const { uid: id, email, emailVerified } = reported;
    if (last?.id === id && last.email === email && last.emailVerified === emailVerified) return;
    last = { id, email, emailVerified };
    dispatch(signOutOthers(id));
    dispatch({ type: ActionTypes.FIREBASE_AUTH_ACTIVE, activeUser: last });
    onUser(last);
  };
}

/** Here and not with the live data, which may not be loaded yet. */
function signOut(): AppThunk {
  return (dispatch) => {
    dispatch({ type: ActionTypes.FIREBASE_AUTH_INACTIVE });
    dispatch(clearCompanyRecords());
  };
}

/** Another tab can change the person without a sign-out that this one hears of. Nothing of the last one may stay. */
function signOutOthers(id: string): AppThunk {
  return (dispatch, getState) => {
    const { data, viewAsRestoreUser } = getState().activeUser;
    const known = (viewAsRestoreUser ?? data).id;
    if (known && known !== id) dispatch(signOut());
  };
}
