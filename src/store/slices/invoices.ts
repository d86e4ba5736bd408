/*
 * Holds the invoices of the active company and whether they have arrived; a change of company or a
 * sign-out drops them.
 */
import { Map } from 'immutable';
import type { Invoice } from '@/domain/records/invoice';
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { keepEntries } from '../keepIdentity';

export interface InvoicesState {
  data: Map<string, Invoice>;
  loaded: boolean;
}

export const initialState: InvoicesState = { data: Map(), loaded: false };

export function invoices(state = initialState, action: AppAction): InvoicesState {
  switch (action.type) {
    case ActionTypes.INVOICE_LOAD_SUCCESS:
      // `loaded` is set even for an empty delivery, which tells a company without invoices from
      // one still waiting.
      return { data: keepEntries(state.data, action.invoices), loaded: true };
    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      return initialState;
    default:
      return state;
  }
}
