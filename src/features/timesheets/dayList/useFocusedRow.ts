import { type RefObject, useCallback, useEffect, useRef } from 'react';
import type { FlatList } from 'react-native';
import { useUpdatedRef } from '@/components/hooks/hooks';

interface Focus {
  /** Of the row in the list; negative while it is not there. */
  index: number;
  /** The room that the headers cover. */
  viewOffset: number;
  onArrived: () => void;
}

const SCROLL_DELAY = 500;
const RETRY_DELAY = 100;
const MAX_TRIES = 100;

/** Scrolls a row to the top of what shows. Returns the list's `onScrollToIndexFailed`. */
export function useFocusedRow(list: RefObject<FlatList | null>, focus: Focus) {
  const { index } = focus;
  const latest = useUpdatedRef(focus);
  const hasFailed = useRef(false);

  useEffect(() => {
    if (index < 0) return undefined;
    let tries = 0;
    const scroll = () => {
      hasFailed.current = false;
      list.current?.scrollToIndex({ index, viewOffset: latest.current.viewOffset });
      if (hasFailed.current && ++tries < MAX_TRIES) timer = setTimeout(scroll, RETRY_DELAY);
      else latest.current.onArrived();
    };
    let timer = setTimeout(scroll, SCROLL_DELAY);
    return () => clearTimeout(timer);
  }, [list, latest, index]);

  // A row has no place until it was rendered: going to the last one that has brings the next ones.
  return useCallback(
    ({ highestMeasuredFrameIndex: known }: { highestMeasuredFrameIndex: number }) => {
      hasFailed.current = true;
      if (known > 0 && known < index) list.current?.scrollToIndex({ index: known, animated: false });
    },
    [list, index],
  );
}
