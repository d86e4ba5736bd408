import { useEffect } from 'react';
import { store } from '@/store/store';
import { followState } from './followState';
import { createOperations } from './operations';

/** Keeps live what everybody shares. Draws nothing. */
export const DataLoadingManager = () => {
  useEffect(() => followState(store, createOperations(store)), []);
  return null;
};
