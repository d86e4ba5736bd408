import { Map } from 'immutable';
import type { PayMarks } from '@/domain/records/payMark';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';

export interface Payment {
  marks: PayMarks;
  /** Since when the server has all marks in their records, from where they still come one after the other. */
  storedAt?: number;
}

export interface PaymentsState {
  /** Those of the last seconds, by person. */
  data: Map<string, Payment>;
}

export const initialState: PaymentsState = { data: Map() };

export function payments(state = initialState, action: AppAction): PaymentsState {
  switch (action.type) {
    case ActionTypes.PAYMENTS_ARRIVED: {
      const left = state.data.map(({ marks, storedAt = action.at }) => ({ marks, storedAt }));
      const arrived = Object.entries(action.payments).map(([userId, marks]): [string, Payment] => [
        userId,
        { marks: joinMarks(state.data.get(userId)?.marks, marks) },
      ]);
      return { data: left.merge(arrived) };
    }
    case ActionTypes.PAYMENTS_FOLLOWED:
      return { data: state.data.filter(({ storedAt = Infinity }) => storedAt > action.storedAt) };
    case ActionTypes.PAY_WORK_DAYS_REQUEST_FAILURE:
      // What the server has refused is gone as well, but in no record.
      return state.data.get(action.userId)?.storedAt ? { data: state.data.delete(action.userId) } : state;
    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}

/** The marks leave the server's list one by one. */
function joinMarks(before: PayMarks = {}, { workDays, holidays, leave = {} }: PayMarks): PayMarks {
  const requests = Object.entries(leave).map(([id, days]) => [id, { ...before.leave?.[id], ...days }]);
  return {
    workDays: { ...before.workDays, ...workDays },
    holidays: { ...before.holidays, ...holidays },
    leave: { ...before.leave, ...Object.fromEntries(requests) },
  };
}
