import { lruMemoize } from 'reselect';
import { toDay } from '@/domain/dates/dates';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { isNear, type SliceTransform, storeFields } from '../persistence/transforms';
import { reduceChanges } from './workDays/changes';
import { reduceExports } from './workDays/exports';
import { reduceLoads } from './workDays/loads';
import { initialState, type RecordedDates, type WorkDaysState } from './workDays/state';

export { initialState };
export type { WorkDaysState };

export function workDays(state = initialState, action: AppAction): WorkDaysState {
  switch (action.type) {
    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return reduceExports(reduceChanges(reduceLoads(state, action), action), action);
  }
}

const selectStored = lruMemoize((recordedDates: RecordedDates, today: string) =>
  recordedDates.filter((_, day) => isNear(today, day)),
);

const storedFields = storeFields(initialState, ['exportEmail', 'recordedDates', 'customExportSettings']);

export const workDaysTransform: SliceTransform<WorkDaysState> = {
  ...storedFields,
  save: (state) => storedFields.save({ ...state, recordedDates: selectStored(state.recordedDates, toDay()) }),
};
