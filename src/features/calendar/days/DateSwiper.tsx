import { type ReactNode, useCallback, useMemo } from 'react';
import type { DateKeys } from '@/domain/constants';
import { createDateSet } from '@/domain/dates/dateRanges';
import { AmplitudeEvents, trackAmplitude } from '@/services/analytics/amplitude';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { InfiniteList, type InfiniteListSettings, type InfinitePage } from '../pager/InfiniteList';
import { usePages } from '../pager/usePages';
import { getSelectedDay, stepDay } from '../selection';

interface DateSwiperProps extends InfiniteListSettings {
  dateKey: DateKeys;
  /** The item is the page's day. */
  renderItem: (page: InfinitePage<string>) => ReactNode;
}

/** A page for each day, around the selected day of a date key. */
export function DateSwiper({ dateKey, renderItem, ...list }: DateSwiperProps) {
  const dispatch = useAppDispatch();
  const day = useAppSelector((state) => getSelectedDay(state, dateKey));
  const days = useMemo(() => createDateSet(day), [day]);
  const onStep = useCallback(
    (step: 1 | -1) => {
      dispatch(stepDay(dateKey, step));
      void trackAmplitude(AmplitudeEvents.swipe_list);
    },
    [dispatch, dateKey],
  );
  return (
    <InfiniteList
      {...list}
      {...usePages(days, onStep)}
      keyExtractor={(item) => item}
      renderItem={({ item, ...page }) => item && renderItem({ item, ...page })}
    />
  );
}
