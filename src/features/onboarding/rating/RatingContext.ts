import { createContext } from 'react';

interface Rating {
  /** Opens the store's own prompt, or the app's page there. For a `review` it waits until a dialog has closed. */
  rateApp: (preferInApp?: boolean, review?: boolean) => void;
  /** Shows the rating question, if it is due. */
  askForRating: () => void;
}

export const RatingContext = createContext<Rating>({ rateApp: () => {}, askForRating: () => {} });
