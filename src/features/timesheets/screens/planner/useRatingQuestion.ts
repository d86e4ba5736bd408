import { use } from 'react';
import { useOnChange } from '@/components/hooks/hooks';
import { RatingContext } from '@/features/onboarding/views';
import { useAppSelector } from '@/store/hooks';
import { EDITED, useSavedWorkDay } from './useSavedWorkDay';

/** A payment or an edit that went well is a good moment to ask for a rating. */
export function useRatingQuestion(): void {
  const { askForRating } = use(RatingContext);
  const isPaid = useAppSelector((state) => state.workDays.paySuccess);
  useOnChange(isPaid, () => isPaid && askForRating());
  useSavedWorkDay(EDITED, askForRating);
}
