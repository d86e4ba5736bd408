import { use } from 'react';
import { RatingContext } from '@/features/onboarding/views';
import { useSaves } from './useSaves';

const GOOD_MOMENTS = ['paySuccess', 'editWorkDayResult'] as const;

/** Asks for a rating after a payment or an edit that went well. */
export function useRatingQuestion(): void {
  const { askForRating } = use(RatingContext);
  useSaves(GOOD_MOMENTS, () => askForRating());
}
