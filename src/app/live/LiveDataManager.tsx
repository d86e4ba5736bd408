import { lazy, Suspense, useState } from 'react';
import { ErrorBoundary } from '@/components/ErrorBoundary';
import { FirebaseAuthStates } from '@/domain/constants';
import { lazyLoadModule } from '@/domain/modules';
import { useAppSelector } from '@/store/hooks';
import { getFirebaseAuth } from '@/store/selectors';

const LiveData = lazy(() =>
  lazyLoadModule(() => import('./LiveData').then((live) => ({ default: live.LiveData }))),
);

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
