import { type ReactNode, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { AppState } from 'react-native';
import { useUpdatedRef } from '@/components/hooks/hooks';
import { FirebaseAuthStates } from '@/domain/constants';
import { useAppSelector } from '@/store/hooks';
import { getCompany, getFirebaseAuth } from '@/store/selectors';
import { ownStorePage } from '../stores';
import { AskForRatingModal } from './AskForRatingModal';
import { rateApp } from './rateApp';
import { RatingContext } from './RatingContext';
import { getRatingData, type RatingData, saveRatingData, shouldStopRatingRequest } from './ratingData';

const ASK_DELAY = 300;

/** Asks each phone once for a rating, and only if the app has a page in its store. */
export function RatingProvider({ children }: { children: ReactNode }) {
  const hasCompany = useAppSelector((state) => Boolean(getCompany(state).pin));
  const isSignedIn = useAppSelector(getFirebaseAuth) === FirebaseAuthStates.ACTIVE;
  const testMode = useAppSelector((state) => state.app.testMode);
  const latest = useUpdatedRef({ isSignedIn, testMode });
  // Missing until it is read, so that nobody is asked a second time meanwhile.
  const data = useRef<RatingData>(undefined);
  const [visible, setVisible] = useState(false);

  const note = useCallback((event: keyof RatingData) => {
    data.current = { ...data.current, [event]: Date.now() };
    void saveRatingData(data.current);
  }, []);
  const askForRating = useCallback(() => {
    if (!data.current || shouldStopRatingRequest(data.current, latest.current.isSignedIn, latest.current.testMode))
      return;
    setTimeout(() => {
      setVisible(true);
      note('lastRatingRequest');
    }, ASK_DELAY);
  }, [latest, note]);

  // A later run has had its chance at the start; the first one may last for days.
  const [isFirstRun, setFirstRun] = useState(false);
  useEffect(() => {
    if (!hasCompany || !ownStorePage()) return;
    void getRatingData().then((stored) => {
      data.current = { ...stored, ...data.current };
      if (data.current.lastOpen) return askForRating();
      note('lastOpen');
      setFirstRun(true);
    });
  }, [hasCompany, askForRating, note]);
  useEffect(() => (isFirstRun ? onReturnToFront(askForRating) : undefined), [isFirstRun, askForRating]);

  const confirm = () => {
    setVisible(false);
    rateApp(true, false);
    note('ratingConfirmedAt');
  };
  const rating = useMemo(() => ({ rateApp, askForRating }), [askForRating]);
  return (
    <RatingContext value={rating}>
      {children}
      <AskForRatingModal visible={visible} onYes={confirm} onNo={() => setVisible(false)} />
    </RatingContext>
  );
}

function onReturnToFront(listener: () => void): () => void {
  let wasAway = false;
  const changes = AppState.addEventListener('change', (state) => {
    if (wasAway && state === 'active') listener();
    wasAway = state === 'inactive' || state === 'background';
  });
  return () => changes.remove();
}
