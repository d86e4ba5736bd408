import { AppState } from 'react-native';
import { FirebaseAuthStates } from '@/domain/constants';
import type { Stop } from '@/services/listeners/listenersManager';
import type { AppStore } from '@/store/createStore';
import type { RootState } from '@/store/rootReducer';
import { getActiveUser, getCompany, getFeatures, getFirebaseAuth, isAdmin } from '@/store/selectors';
import type { Operations } from './operations';
import { type LiveValues, nextSteps } from './steps';

/** Starts and ends the live data as the state changes, at once: before any screen has seen the change. */
export function followState({ getState, subscribe }: AppStore, operations: Operations): Stop {
  let app = { appState: AppState.currentState as string, appStateSince: Date.now() };
  let last: LiveValues | undefined;
  let isRunning = false;

  function update(): void {
    // The steps change the state, too. What follows from that waits until they are done.
    if (isRunning) return;
    isRunning = true;
    try {
      for (let isSettled = false; !isSettled;) {
        const values = { ...readState(getState()), ...app };
        const steps = nextSteps(last, values);
        last = values;
        for (const step of steps) operations[step]();
        isSettled = steps.length === 0;
      }
    } finally {
      isRunning = false;
    }
  }

  update();
  const unsubscribe = subscribe(update);
  const appStates = AppState.addEventListener('change', (appState) => {
    app = { appState, appStateSince: Date.now() };
    update();
  });
  return () => {
    unsubscribe();
    appStates.remove();
    operations.stopCompanyAccess();
    operations.leaveCompany();
  };
}

function readState(state: RootState): Omit<LiveValues, 'appState' | 'appStateSince'> {
  const { activeUser, network, roles, usersCompanies, companyInvites } = state;
  const { loginSuccess, signUpSuccess, socialSignInSuccess } = activeUser;
  return {
    userId: getFirebaseAuth(state) === FirebaseAuthStates.ACTIVE ? getActiveUser(state).id : null,
    companyPin: getCompany(state).pin,
    isAdmin: isAdmin(state),
    features: getFeatures(state),
    connected: network.connected,
    signInSuccesses: [loginSuccess, signUpSuccess, socialSignInSuccess].filter(Boolean).length,
    rolesError: roles.fetchError,
    companyAccessError: usersCompanies.error,
    companyInvitesError: companyInvites.error,
  };
}
