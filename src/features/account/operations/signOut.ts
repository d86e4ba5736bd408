import { signOut } from 'firebase/auth';
import { pause } from '@/domain/utils/pause';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { authentication } from '@/services/firebase/auth';

/** Offline, a step may never end. */
const STEP_LIMIT = 3000;

const steps = new Set<() => Promise<unknown>>();

/** Adds what still needs the sign-in, such as taking the device's push token back. Returns how to drop it. */
export function beforeSignOut(run: () => Promise<unknown>, longest = STEP_LIMIT): () => void {
  const step = () => Promise.race([pause(longest), run()]);
  steps.add(step);
  return () => void steps.delete(step);
}

/** Never fails. The authentication state tells the app that the user is gone. */
export async function deAuth(): Promise<void> {
  try {
    await Promise.allSettled([...steps].map((step) => step()));
    await signOut(authentication());
    void trackAmplitude(AmplitudeEvents.logout);
  } catch {
    // Still signed in, as every screen shows.
  }
}
