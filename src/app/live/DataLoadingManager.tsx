import { useEffect, useRef } from 'react';
import type { ModalHandle } from '@/components/dialogs/useModalRef';
import { QuarterHourRoundingFeatureModal } from '@/features/onboarding/views';
import { store } from '@/store/store';
import { followState } from './followState';
import { createOperations } from './operations';

/** Keeps live what everybody shares. It renders only the news of an update. */
export const DataLoadingManager = () => {
  const rounding = useRef<ModalHandle>(null);
  useEffect(() => {
    const tellOfRounding = () => rounding.current?.open();
    return followState(store, createOperations(store, tellOfRounding));
  }, []);
  return <QuarterHourRoundingFeatureModal ref={rounding} />;
};
