import type { DateKeys, DateRangeModes } from '@/domain/constants';
import { addDays, toDay } from '@/domain/dates/dates';
import { isStillShown } from '@/domain/dates/shownDay';
import type { DateRange } from '@/domain/records/dateRange';
import type { AppAction } from '@/store/actions';
import { ActionTypes } from '@/store/actionTypes';
import type { AppThunk } from '@/store/dispatch';
import type { RootState } from '@/store/rootReducer';
import { getCompany, getCurrentDate } from '@/store/selectors';
import { constructDateRanges, type DateRanges } from './ranges';

/** Without a range the key keeps its own, until its calendar finds the day outside of it. */
export const changeDate = (dateKey: DateKeys, currentDate: string, currentDateRange?: DateRange): AppAction => ({
  type: ActionTypes.CHANGE_DATE,
  dateKey,
  currentDate,
  currentDateRange,
});

export const changeDateRangeMode = (dateRangeMode: DateRangeModes): AppAction => ({
  type: ActionTypes.CHANGE_DATE_RANGE_MODE,
  dateRangeMode,
});

export const getSelectedDay = (state: RootState, dateKey: DateKeys): string =>
  getCurrentDate(state, { dateKey }) ?? toDay();

/** The app may stay open for days: whoever opens a screen, or comes back to it, on another date sees that one. */
export const startNewDay =
  (dateKey: DateKeys): AppThunk<void> =>
  (dispatch, getState) => {
    if (!isStillShown(getState().dates.chosenAt.get(dateKey))) dispatch(changeDate(dateKey, toDay()));
  };

// Steps count from the store, not from a render: two of them may come before the next one.

export const stepDay =
  (dateKey: DateKeys, step: 1 | -1): AppThunk<void> =>
  (dispatch, getState) => {
    dispatch(changeDate(dateKey, addDays(getSelectedDay(getState(), dateKey), step)));
  };

/** Selects the first day of the next range, or the last of the previous one. */
export const stepRange =
  (dateKey: DateKeys, step: 1 | -1): AppThunk<void> =>
  (dispatch, getState) => {
    const [previous, , next] = rangesAround(getState(), getSelectedDay(getState(), dateKey));
    dispatch(step > 0 ? changeDate(dateKey, next.start, next) : changeDate(dateKey, previous.end, previous));
  };

/** Gives a key the range that holds its day, or another day with its range. */
export const selectWithRange =
  (dateKey: DateKeys, day?: string): AppThunk<void> =>
  (dispatch, getState) => {
    const state = getState();
    const selected = getSelectedDay(state, dateKey);
    const [, range] = rangesAround(state, day || selected);
    const stored = state.dates.currentDateRange.get(dateKey);
    const isStored = stored?.start === range.start && stored.end === range.end;
    if (!isStored || day) dispatch(changeDate(dateKey, day || selected, isStored ? undefined : range));
  };

function rangesAround(state: RootState, day: string): DateRanges {
  const { payPeriod, cutOffs } = getCompany(state);
  return constructDateRanges(payPeriod, cutOffs, day, state.dates.dateRangeMode);
}
