import { signOut } from 'firebase/auth';
import { pause } from '@/domain/utils/pause';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { authentication } from '@/services/firebase/auth';

/** Offline, a step may never end. */
const STEP_LIMIT = 3000;

type Step = () => Promise<unknown>;

/** How long each may take. */
const steps = new Map<Step, number>();

let leaving: Promise<void> | undefined;

/** Adds what still needs the sign-in, such as taking the device's push token back. Returns how to drop it. */
export function beforeSignOut(step: Step, longest = STEP_LIMIT): () => void {
  steps.set(step, longest);
  return () => void steps.delete(step);
}

/** Never fails. The authentication state tells the app that the user is gone. A second press waits for the first. */
export const deAuth = (): Promise<void> => (leaving ??= leave().finally(() => (leaving = undefined)));

async function leave(): Promise<void> {
  try {
    const runs = [...steps].map(([step, longest]) => Promise.race([pause(longest), step()]));
    await Promise.allSettled(runs);
    await signOut(authentication());
    void trackAmplitude(AmplitudeEvents.logout);
  } catch {
    // Still signed in, as every screen shows.
  }
}
