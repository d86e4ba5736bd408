import { Suspense, useState } from 'react';
import { ErrorBoundary } from '@/components/screen/ErrorBoundary';
import { lazyView } from '@/components/hosts/lazyView';
import { FirebaseAuthStates } from '@/domain/constants';
import { useAppSelector } from '@/store/hooks';
import { getFirebaseAuth } from '@/store/selectors';

const LiveData = lazyView(() => import('./LiveData'), 'LiveData');

/** The databases are fetched with the first sign-in: whoever only signs in does not wait for them. */
export function LiveDataManager() {
  const isSignedIn = useAppSelector(getFirebaseAuth) === FirebaseAuthStates.ACTIVE;
  // It also has to see the sign-out.
  const [isNeeded, setNeeded] = useState(isSignedIn);
  if (isSignedIn && !isNeeded) setNeeded(true);
  if (!isNeeded) return null;
  return (
    <ErrorBoundary>
      <Suspense>
        <LiveData />
      </Suspense>
    </ErrorBoundary>
  );
}
