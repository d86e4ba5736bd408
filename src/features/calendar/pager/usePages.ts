import { useCallback, useMemo, useState } from 'react';
import { buildInifiteData, FIRST_KEYS, type PageDirection, replaceInfiniteData } from './paging';

/** Lays three items on the pages of an `InfiniteList`, wherever those have got to. `onStep` must bring the next three. */
export function usePages<Item>(items: readonly Item[], onStep: (step: 1 | -1) => void) {
  const [pages, setPages] = useState(() => buildInifiteData(FIRST_KEYS, FIRST_KEYS));
  const data = useMemo(() => replaceInfiniteData(pages, items), [pages, items]);
  const onDataKeysChange = useCallback(
    (direction: PageDirection, dataKeys: readonly number[]) => {
      setPages(buildInifiteData(dataKeys, dataKeys));
      onStep(direction === 'left' ? 1 : -1);
    },
    [onStep],
  );
  return { data, onDataKeysChange };
}
