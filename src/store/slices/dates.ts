/*
 * Holds a day and a range for each kind of screen, along with the mode and the company's pay
 * period settings they derive from. `initializeState` works out the whole state for today; a
 * switch of company, a sign-out, a restart and the first company record go through it. Later
 * company records update only the settings, so a day the user has picked is not lost. A screen
 * changes its own entry with `CHANGE_DATE`.
 */
import { Map } from 'immutable';
import { DateKeys, DateRangeModes } from '@/domain/constants';
import { toDay } from '@/domain/dates/dates';
import { findMonthlyRange, findPayPeriodRange } from '@/domain/dates/payPeriods';
import type { CutOffs, DateRange, PayPeriodSettings } from '@/domain/records/dateRange';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import type { SliceTransform } from '../persistence/transforms';

/** The day and the range that each kind of screen shows. */
export interface DatesState {
  currentDate: Map<DateKeys, string>;
  /** When each of these days was chosen. */
  chosenAt: Map<DateKeys, number>;
  currentDateRange: Map<DateKeys, DateRange>;
  dateRangeMode: DateRangeModes;
  /** The company's choice as last seen; absent until a company has been loaded. */
  payPeriod?: PayPeriodSettings['payPeriod'];
  cutOffs?: CutOffs;
}

/**
 * Worked out once when the module loads, so its day can be out of date later. The function may be
 * called above its declaration because declarations are hoisted.
 */
export const initialState = initializeState();

export function dates(state = initialState, action: AppAction): DatesState {
  switch (action.type) {
    case ActionTypes.CHANGE_DATE: {
      // Day and range are both optional, and what is missing stays. With 2024-02-20 showing, that
      // same day sent alone renews `chosenAt`; sent along with a range it does not, while
      // 2024-02-21 with a range does.
      const { dateKey, currentDate, currentDateRange } = action;
      // A new range alone comes with the day that is there.
      const isChosen = currentDate && (!currentDateRange || currentDate !== state.currentDate.get(dateKey));
      return {
        ...state,
        chosenAt: isChosen ? state.chosenAt.set(dateKey, Date.now()) : state.chosenAt,
        currentDate: currentDate ? state.currentDate.set(dateKey, currentDate) : state.currentDate,
        currentDateRange: currentDateRange
          ? state.currentDateRange.set(dateKey, currentDateRange)
          : state.currentDateRange,
      };
    }
    case ActionTypes.CHANGE_DATE_RANGE_MODE:
      return { ...state, dateRangeMode: action.dateRangeMode };
    case ActionTypes.COMPANY_REQUEST_SUCCESS:
    case ActionTypes.COMPANY_ADD_REQUEST_SUCCESS:
    case ActionTypes.COMPANY_JOIN_REQUEST_SUCCESS: {
      const { payPeriod, cutOffs } = action.company;
      // A pay period in the state marks that a company has been seen before. Without this check
      // each delivery of the record would throw every screen back to today.
      return state.payPeriod ? { ...state, payPeriod, cutOffs } : initializeState(undefined, payPeriod, cutOffs);
    }
    case ActionTypes.CHANGE_COMPANY:
      return initializeState(undefined, action.company?.payPeriod, action.company?.cutOffs);
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      // Not `initialState`, whose day is that of the module's loading.
      return initializeState();
    default:
      return state;
  }
}

/** Every screen at today. */
export function initializeState(
  dateRangeMode: DateRangeModes = DateRangeModes.payPeriod,
  payPeriod?: DatesState['payPeriod'],
  cutOffs?: CutOffs,
): DatesState {
  const today = toDay();
  // Without complete settings there is no pay period to find, so the month steps in, though
  // `dateRangeMode` keeps the mode asked for.
  const byMonth = dateRangeMode === DateRangeModes.monthly || !payPeriod || !cutOffs;
  // For 2024-02-20, paid twice monthly with cut-offs 15 and `LAST_DAY`, this is 2024-02-16 to
  // 2024-02-29.
  const range = byMonth ? findMonthlyRange(today) : findPayPeriodRange(today, payPeriod, cutOffs);
  const keys = Object.values(DateKeys);
  return {
    currentDate: Map(keys.map((key) => [key, today])),
    chosenAt: Map(keys.map((key) => [key, Date.now()])),
    currentDateRange: Map(keys.map((key) => [key, range])),
    dateRangeMode,
    payPeriod,
    cutOffs,
  };
}

/** A new start shows today, in the stored mode. */
export const datesTransform: SliceTransform<DatesState> = {
  save: (state) => state,
  // Days, ranges and times in the stored state are passed over and worked out anew.
  load: ({ dateRangeMode, payPeriod, cutOffs }) => initializeState(dateRangeMode, payPeriod, cutOffs),
};
