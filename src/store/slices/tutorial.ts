import { Tutorials } from '@/domain/constants';
import type { AppAction } from '../actions';
import type { Tutorial } from '../actions/onboarding';
import { ActionTypes } from '../actionTypes';
import { storeFields } from '../persistence/transforms';

export interface TutorialState {
  /** The one running. */
  data: Tutorial | null;
  step: number;
  complete: boolean;
  /** Keeps tips hidden. */
  active: boolean;
  /** The last app event. */
  event: string | null;
  error: string | null;
  /** Height of the progress bar, for which screens leave room. */
  progressHeight: number;
  /** The user hid tutorial help. */
  disabled: boolean;
  hasShownTour: boolean;
  askForTour: boolean;
}

export const initialState: TutorialState = {
  data: null,
  step: 0,
  complete: false,
  active: false,
  event: null,
  error: null,
  progressHeight: 0,
  disabled: false,
  hasShownTour: false,
  askForTour: false,
};

export const tutorialTransform = storeFields(initialState, ['disabled', 'hasShownTour']);

export function tutorial(state = initialState, action: AppAction): TutorialState {
  switch (action.type) {
    case ActionTypes.TUTORIAL_START:
      return {
        ...state,
        data: action.tutorial,
        step: action.step ?? 0,
        active: true,
        error: null,
        complete: false,
        hasShownTour: action.tutorial.id === Tutorials.employerTour,
      };
    case ActionTypes.TUTORIAL_NEXT_STEP:
      return { ...state, step: state.step + 1, error: null };
    case ActionTypes.TUTORIAL_CHANGE_STEP:
      return { ...state, step: action.step, error: null };
    case ActionTypes.TUTORIAL_COMPLETE:
      return { ...state, complete: true, error: null, progressHeight: 0 };
    case ActionTypes.TUTORIAL_CANCEL:
      return { ...initialState, hasShownTour: state.hasShownTour, disabled: state.disabled };
    case ActionTypes.TUTORIAL_EMIT_ERROR:
      return { ...state, error: action.error };
    case ActionTypes.TUTORIAL_PROGRESS_CHANGE_HEIGHT:
      return { ...state, progressHeight: action.height };
    case ActionTypes.TUTORIAL_ASK_FOR_TOUR:
      return { ...state, askForTour: true };
    case ActionTypes.TUTORIAL_TOGGLE_DISABLED:
      return { ...state, disabled: !state.disabled };
    case ActionTypes.EMIT_EVENT:
      return { ...state, event: action.event };
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
    case ActionTypes.LOGIN_REQUEST_SUCCESS:
      return { ...initialState, disabled: state.disabled };
    default:
      return state;
  }
}
