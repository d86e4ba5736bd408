import { ActionTypes } from '@/store/actionTypes';

/** What flows announce to whichever slice listens. A failed sign-up announces its error code instead. */
export const AppEvents = {
  SERVER_ERROR: 'SERVER_ERROR',
  ADD_JOB_SUCCESS: 'ADD_JOB_SUCCESS',
  ENABLE_GPS: 'ENABLE_GPS',
} as const;

export const emitEvent = (event: string) => ({ type: ActionTypes.EMIT_EVENT, event });
