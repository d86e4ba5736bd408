import { use, useRef } from 'react';
import { logFirebaseEvent } from '@/services/analytics/firebaseAnalytics';
import { ownStorePage } from '../stores';
import { RatingContext } from './RatingContext';

/** The store takes a while to come up, and people press again. */
const GUARD_MS = 3000;

/** The press of a "Rate This App" row; nothing where there is no store page to open. */
export function useRateApp(): (() => void) | undefined {
  const { rateApp } = use(RatingContext);
  const lastPress = useRef(-Infinity);
  const press = () => {
    void logFirebaseEvent('rate_app');
    if (Date.now() - lastPress.current >= GUARD_MS) rateApp(false, false);
    lastPress.current = Date.now();
  };
  return ownStorePage() ? press : undefined;
}
