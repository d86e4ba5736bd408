import type { View } from 'react-native';

interface ReadingOrder {
  /** Of every row. */
  row?: (row: View | null) => void;
  /** To be called when rows may have changed. */
  restore?: () => void;
}

const byPlace: ReadingOrder = {};

/** Screen readers of phones go by the place of the rows. */
export const useReadingOrder = () => byPlace;
