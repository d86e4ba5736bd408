import { useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { Platform } from 'react-native';
import { useOnChange, useUpdatedRef } from '@/components/hooks/hooks';
import { defaultLayoutAnimation } from '@/components/motion/animations';
import { useScrollHandler } from '@/components/scrolling/useScrollHandler';
import { getInitialListFilter, ListFilters } from '@/domain/company/companySwitches';
import type { DateKeys } from '@/domain/constants';
import type { Job } from '@/domain/records/job';
import type { Employee } from '@/domain/records/people';
import type { WorkDay } from '@/domain/records/workDay';
import { changeDate, getSelectedDay, startNewDay } from '@/features/calendar';
import { navigationToEmployeeHoursScreen } from '@/services/navigation/leaving';
import type { PlannerStart } from '@/services/navigation/routes';
import { useAppNavigation } from '@/services/navigation/useAppNavigation';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { getActiveUser, getDateRange, getFeatures, isAdmin } from '@/store/selectors';
import { readDay, readFilter } from './parameters';
import type { EditorsHandle } from './PlannerEditors';

export type Planner = ReturnType<typeof usePlanner>;

/** The list behind an editor changes once the editor covers it. */
const LIST_DELAY = 200;

/** What every planner keeps: its day, the list that it shows, and its two editors. Its functions never change. */
export function usePlanner(dateKey: DateKeys, start: PlannerStart | undefined, preferredFilter?: ListFilters) {
  const dispatch = useAppDispatch();
  const navigation = useAppNavigation();
  const currentDate = useAppSelector((state) => getSelectedDay(state, dateKey));
  const range = useAppSelector((state) => getDateRange(state, { dateKey }));
  const currentDateRange = useMemo(() => range ?? { start: currentDate, end: currentDate }, [range, currentDate]);
  const features = useAppSelector(getFeatures);
  const admin = useAppSelector(isAdmin);
  const ownId = useAppSelector((state) => getActiveUser(state).id);

  const askedFilter = readFilter(start?.initialFilter, features);
  const firstFilter = askedFilter ?? preferredFilter ?? getInitialListFilter(features, start);
  const [filter, showList] = useState(firstFilter);
  useOnChange(features, () => showList(firstFilter));
  const selectFilter = useCallback((selected: ListFilters) => {
    if (Platform.OS !== 'android') defaultLayoutAnimation();
    showList(selected);
  }, []);

  const goToDay = useCallback((day: string) => void dispatch(changeDate(dateKey, day)), [dispatch, dateKey]);
  // A tab stays mounted, and may be asked for the same day and list again after it has moved on.
  useLayoutEffect(() => {
    const day = readDay(start?.initialDate ?? start?.date);
    if (day) goToDay(day);
    else dispatch(startNewDay(dateKey));
  }, [start, goToDay, dispatch, dateKey]);
  useOnChange(start, () => askedFilter && showList(askedFilter));

  const scroll = useScrollHandler();
  useOnChange(`${currentDate} ${filter}`, () => {
    scroll.scrollY.set(0);
    scroll.resetScroll();
  });

  const editorsRef = useRef<EditorsHandle>(null);
  const listTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(listTimer.current), []);
  const latest = useUpdatedRef({ currentDate, currentDateRange, filter, features, admin, ownId });

  const actions = useMemo(() => {
    const showListSoon = (list: ListFilters) => {
      clearTimeout(listTimer.current);
      listTimer.current = setTimeout(() => showList(list), LIST_DELAY);
    };
    const editWorkDay = (opened: { workDay?: WorkDay; userId?: string }) => {
      editorsRef.current?.openWorkDay(opened);
      showListSoon(ListFilters.timesheet);
    };
    return {
      onEdit: (workDay: WorkDay) => editWorkDay({ workDay }),
      onAddWorkDay: (userId?: string) => editWorkDay({ userId }),
      goToActiveTimer(day: string) {
        showList(ListFilters.timesheet);
        goToDay(day);
      },
      /** Without an id a new one. */
      editSchedule(id?: string) {
        editorsRef.current?.openSchedule(id);
        showListSoon(ListFilters.schedule);
      },
      onJobPress: ({ id }: Job) => navigation.navigate('job-details', { jobId: id }),
      onUserPress({ id }: Employee) {
        const now = latest.current;
        navigationToEmployeeHoursScreen(navigation, now.admin, now.ownId, id, now.filter, now.currentDate);
      },
      onTimeOffPress() {
        const now = latest.current;
        if (now.admin || now.features.timeOff)
          navigation.navigate('time-off', { ...now.currentDateRange, date: now.currentDate });
      },
    };
  }, [navigation, latest, goToDay]);

  return {
    dateKey,
    currentDate,
    currentDateRange,
    features,
    filter,
    showList,
    selectFilter,
    goToDay,
    editorsRef,
    ...scroll,
    ...actions,
  };
}
