import { Suspense, useEffect, useState } from 'react';
import { Platform } from 'react-native';
import { signedIn } from '@/app/signedIn';
import { ErrorBoundary } from '@/components/screen/ErrorBoundary';
import { fetchViews, lazyView } from '@/components/hosts/lazyView';
import { FirebaseAuthStates } from '@/domain/constants';
import { useAppSelector } from '@/store/hooks';
import { getFirebaseAuth } from '@/store/selectors';

const LiveData = lazyView(signedIn, 'LiveData');

/** The databases are not part of the sign-in page, which would wait for them. */
export function LiveDataManager() {
  const isSignedIn = useAppSelector(getFirebaseAuth) === FirebaseAuthStates.ACTIVE;
  // It also has to see the sign-out.
  const [isNeeded, setNeeded] = useState(isSignedIn);
  if (isSignedIn && !isNeeded) setNeeded(true);
  useEffect(() => (isNeeded || Platform.OS !== 'web' ? undefined : prepareWhileTyping()), [isNeeded]);
  if (!isNeeded) return null;
  return (
    <ErrorBoundary>
      <Suspense>
        <LiveData />
      </Suspense>
    </ErrorBoundary>
  );
}

/**
 * What comes after the sign-in arrives while somebody fills in the form. The connection to the database does not: one that is
 * being made at the moment of the sign-in stays without it, and is refused everything.
 */
function prepareWhileTyping(): () => void {
  const prepare = ({ target }: FocusEvent) => {
    if (!(target instanceof HTMLInputElement)) return;
    // Without a connection, the next field tries again.
    fetchViews(signedIn).catch(() => undefined);
  };
  document.addEventListener('focusin', prepare);
  return () => document.removeEventListener('focusin', prepare);
}
