import type { Stop } from '@/services/listeners/listenersManager';
import type { AppDispatch, AppThunk } from '@/store/dispatch';

export type Listen = () => AppThunk<Stop>;

/** Listeners that start and end together. Starting them again replaces them. */
export function groupListeners(dispatch: AppDispatch, listens: readonly Listen[]) {
  let stops: Stop[] = [];
  const stop = () => {
    for (const end of stops) end();
    stops = [];
  };
  return {
    start() {
      stop();
      stops = listens.map((listen) => dispatch(listen()));
    },
    stop,
  };
}
