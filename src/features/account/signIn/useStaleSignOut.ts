import { useEffect } from 'react';
import { useStore } from 'react-redux';
import { FirebaseAuthStates } from '@/domain/constants';
import type { RootState } from '@/store/rootReducer';
import { getFirebaseAuth } from '@/store/selectors/getters';
import { deAuth } from '../operations/signOut';

/** A sign-in that still stands when the way to sign in shows has ended badly. */
export function useStaleSignOut(): void {
  const store = useStore<RootState>();
  useEffect(() => {
    if (getFirebaseAuth(store.getState()) === FirebaseAuthStates.ACTIVE) void deAuth();
  }, [store]);
}
