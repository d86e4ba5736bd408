/*
 * Tracks the progress of adding and of deleting files, each in its own `RequestState`, and the
 * storage the company uses. Both kinds of request go through `simpleLoadingState`, which is told
 * the field and the three action types that drive it.
 */
import type { AppAction } from '../actions';
import { ActionTypes } from '../actionTypes';
import { type RequestState, simpleLoadingState } from '../listStates';
import { storeFields } from '../persistence/transforms';

export interface FilesState {
  addFiles: RequestState;
  deleteFiles: RequestState;
  /** Of the company. */
  storageUsed: { bytes: number };
}

/**
 * Both fields can share this object because the state is replaced and not changed in place.
 */
const idle: RequestState = { loading: false, success: false, error: null };

export const initialState: FilesState = { addFiles: idle, deleteFiles: idle, storageUsed: { bytes: 0 } };

/** An upload that the end of a run cut short does not go on in the next. */
export const filesTransform = storeFields(initialState, ['storageUsed']);

export function files(state = initialState, action: AppAction): FilesState {
  // Taken out by name because each type serves twice, as a case label and as an argument.
  const { ADD_FILES, ADD_FILES_SUCCESS, ADD_FILES_FAILURE } = ActionTypes;
  const { DELETE_FILES, DELETE_FILES_SUCCESS, DELETE_FILES_FAILURE } = ActionTypes;
  switch (action.type) {
    case ADD_FILES:
    case ADD_FILES_SUCCESS:
    case ADD_FILES_FAILURE:
      return simpleLoadingState(state, action, 'addFiles', ADD_FILES, ADD_FILES_SUCCESS, ADD_FILES_FAILURE);
    case DELETE_FILES:
    case DELETE_FILES_SUCCESS:
    case DELETE_FILES_FAILURE:
      return simpleLoadingState(state, action, 'deleteFiles', DELETE_FILES, DELETE_FILES_SUCCESS, DELETE_FILES_FAILURE);
    case ActionTypes.UPDATE_STORAGE_USED:
      return { ...state, storageUsed: action.storageUsed };
    case ActionTypes.CHANGE_COMPANY:
    case ActionTypes.FIREBASE_AUTH_INACTIVE:
      // The figure belongs to the company left behind, so it goes back to 0 until the next update.
      return initialState;
    default:
      return state;
  }
}
