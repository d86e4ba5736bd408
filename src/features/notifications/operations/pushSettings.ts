import { arrayRemove, arrayUnion, getDoc } from 'firebase/firestore';
import { extractError } from '@/domain/utils/errors';
import { changedFields } from '@/domain/utils/mergeChanges';
import type { PushSettings, UserPushSettings } from '@/domain/records/notification';
import { writeDocuments } from '@/services/server/saveDocument';
import { withTimeLimit } from '@/services/server/withTimeLimit';
import { ActionTypes } from '@/store/actionTypes';
import { forCompany } from '@/store/companySwitch';
import type { AppThunk } from '@/store/dispatch';
import { getActiveUser, getCompany } from '@/store/selectors/getters';
import { defaultUserPushSettings } from '@/store/slices/pushSettings';
import { getPushSettingsRef } from '../references';

/** Reads which pushes the user gets in the active company. */
export function getPushSettings(): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const userId = getActiveUser(getState()).id ?? '';
    const before = getState().pushSettings.data;
    dispatch({ type: ActionTypes.PUSH_SETTINGS_REQUEST });
    try {
      // Nobody may have switched one yet.
      const stored = (await withTimeLimit(getDoc(getPushSettingsRef(pin)))).data() ?? {};
      const switched = changedFields(before, getState().pushSettings.data);
      const pushSettings = { ...buildUserPushSettings(stored, userId), ...switched };
      dispatch(forCompany(pin, { type: ActionTypes.PUSH_SETTINGS_REQUEST_SUCCESS, pushSettings }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.PUSH_SETTINGS_REQUEST_FAILURE, error: extractError(error) }));
    }
  };
}

/** Switches some of the user's pushes. Those of other people stay. */
export function updatePushSettings(pushSettings: Partial<UserPushSettings>): AppThunk<Promise<void>> {
  return async (dispatch, getState) => {
    const { pin } = getCompany(getState());
    const userId = getActiveUser(getState()).id ?? '';
    dispatch({ type: ActionTypes.UPDATE_PUSH_SETTINGS, pushSettings });
    try {
      const update = buildPushSettingsFirestoreUpdate(pushSettings, userId);
      await writeDocuments((transaction) => transaction.set(getPushSettingsRef(pin), update, { merge: true }));
      dispatch(forCompany(pin, { type: ActionTypes.UPDATE_PUSH_SETTINGS_SUCCESS, pushSettings }));
    } catch (error) {
      dispatch(forCompany(pin, { type: ActionTypes.UPDATE_PUSH_SETTINGS_FAILURE, error: extractError(error) }));
      throw error;
    }
  };
}

function buildPushSettingsFirestoreUpdate(changes: Partial<UserPushSettings>, userId: string) {
  return Object.fromEntries(
    Object.entries(changes).map(([kind, isOn]) => [kind, isOn ? arrayUnion(userId) : arrayRemove(userId)]),
  );
}

function buildUserPushSettings(stored: Partial<PushSettings>, userId: string): UserPushSettings {
  const own = Object.entries(stored).map(([kind, userIds]) => [kind, userIds.includes(userId)]);
  return { ...defaultUserPushSettings, ...Object.fromEntries(own) };
}
