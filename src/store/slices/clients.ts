import type { Client } from '@/domain/records/client';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { keepRecords } from '../keepIdentity';

export interface ClientsState {
  /** By id, deleted ones included. */
  data: Record<string, Client>;
}

export const initialState: ClientsState = { data: {} };

/** Outlives a change of company and a sign-out: `clearCompanyRecords` empties it. */
export function clients(state = initialState, action: AppAction): ClientsState {
  switch (action.type) {
    case ActionTypes.CLIENTS_LOADED:
      return { data: keepRecords(state.data, action.clients) };
    default:
      return state;
  }
}
