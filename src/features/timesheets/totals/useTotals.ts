import { useCallback, useRef, useSyncExternalStore } from 'react';
import { shallowEqual, useStore } from 'react-redux';
import type { DateRange } from '@/domain/records/dateRange';
import { t } from '@/i18n';
import { useAppSelector } from '@/store/hooks';
import type { RootState } from '@/store/rootReducer';
import { selectShownTotals, type ShownTotals } from '@/store/selectors';

export interface TotalsScope {
  dateRange: DateRange;
  userId?: string | null;
  jobId?: string | null;
}

/** A day's totals count its whole week: the row that changed shows first, and a burst of changes is summed once. */
const TOTALS_DELAY = 100;

/** Without a connection nobody has to refresh: what is missing comes with the line. */
export const useFailureText = (): string =>
  t(useAppSelector(({ network }) => network.connected) ? 'common:failed_to_load' : 'common:no_internet_connection');

/** The totals of the company, a job or a person, and whether they can be shown yet. */
export function useTotals(scope: TotalsScope): ShownTotals {
  const store = useStore<RootState>();
  const subscribe = useCallback(
    (onChange: () => void) => {
      let timer: ReturnType<typeof setTimeout> | undefined;
      const unsubscribe = store.subscribe(() => {
        timer ??= setTimeout(() => {
          timer = undefined;
          onChange();
        }, TOTALS_DELAY);
      });
      return () => {
        unsubscribe();
        clearTimeout(timer);
      };
    },
    [store],
  );
  const last = useRef<ShownTotals>(undefined);
  return useSyncExternalStore(subscribe, () => {
    const shown = selectShownTotals(store.getState(), scope);
    if (!last.current || !shallowEqual(last.current, shown)) last.current = shown;
    return last.current;
  });
}
