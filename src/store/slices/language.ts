import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';

export interface LanguageState {
  /** The language in effect, such as "en". */
  locale?: string;
  /** The language chosen in the app; it wins over the device's at every start. */
  controlledLocale?: string;
}

export const initialState: LanguageState = {};

export function language(state = initialState, action: AppAction): LanguageState {
  switch (action.type) {
    case ActionTypes.SET_CONTROLLED_LANGUAGE_LOCALE:
      return { ...state, locale: action.locale, controlledLocale: action.locale };
    case ActionTypes.SET_LANGUAGE_LOCALE:
      return { ...state, locale: action.locale };
    default:
      return state;
  }
}
