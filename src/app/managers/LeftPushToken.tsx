import { useEffect } from 'react';
import { Platform } from 'react-native';
import { FirebaseAuthStates } from '@/domain/constants';
import { useAppSelector } from '@/store/hooks';
import { getFirebaseAuth } from '@/store/selectors';

/** Ends the pushes to a phone whose sign-in has ended without telling the server. A browser gets none without a sign-in. */
export const LeftPushToken = () => {
  const isDue = useAppSelector(
    (state) => getFirebaseAuth(state) === FirebaseAuthStates.INACTIVE && state.network.connected,
  );
  useEffect(() => {
    if (isDue && Platform.OS !== 'web') void voidToken();
  }, [isDue]);
  return null;
};

async function voidToken(): Promise<void> {
  try {
    // Its databases have no place on the sign-in page.
    const { voidLeftToken } = await import('@/features/notifications/operations/deviceTokens');
    await voidLeftToken();
  } catch {
    // Tried again with the next connection.
  }
}
